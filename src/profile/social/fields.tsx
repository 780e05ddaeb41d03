import { useSpokenNames } from '@/i18n/useSpokenNames';
import { TextInput, type TextInputProps } from '@/ui/design/controls/TextInput';
import { USERNAME_MAX_LENGTH } from './username';

interface FieldProps extends TextInputProps {
  value: string;
  onChangeText: (text: string) => void;
}

export function UsernameField({ value, onChangeText, ...rest }: FieldProps) {
  const speak = useSpokenNames();
  return (
    <TextInput
      accessibilityLabel={speak('username')}
      value={value}
      onChangeText={onChangeText}
      maxLength={USERNAME_MAX_LENGTH}
      showCharacterLimit={true}
      autoComplete="username-new"
      textContentType="nickname"
      autoCorrect={false}
      icon={value ? 'close' : undefined}
      iconLabel={speak('clear')}
      onPressIcon={() => onChangeText('')}
      {...rest}
    />
  );
}

export function BioField(props: FieldProps) {
  const speak = useSpokenNames();
  return (
    <TextInput
      accessibilityLabel={speak('bio')}
      multiline={true}
      maxLength={500}
      autoCapitalize="sentences"
      {...props}
    />
  );
}
