import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { TextInput, type TextInputProps } from '@/ui/design/controls/TextInput';
import { USERNAME_MAX_LENGTH } from './username';

interface FieldProps extends TextInputProps {
  value: string;
  onChangeText: (text: string) => void;
}

export function UsernameField({ value, onChangeText, ...rest }: FieldProps) {
  const getAccessibleName = useAccessibilityNames();
  return (
    <TextInput
      accessibilityLabel={getAccessibleName('username')}
      value={value}
      onChangeText={onChangeText}
      maxLength={USERNAME_MAX_LENGTH}
      showCharacterLimit={true}
      autoComplete="username-new"
      textContentType="nickname"
      autoCorrect={false}
      icon={value ? 'close' : undefined}
      iconLabel={getAccessibleName('clear')}
      onPressIcon={() => onChangeText('')}
      {...rest}
    />
  );
}

export function BioField(props: FieldProps) {
  const getAccessibleName = useAccessibilityNames();
  return (
    <TextInput
      accessibilityLabel={getAccessibleName('bio')}
      multiline={true}
      maxLength={500}
      autoCapitalize="sentences"
      {...props}
    />
  );
}
