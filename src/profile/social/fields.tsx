import { makeSpokenNames } from '@/i18n/makeSpokenNames';
import { TextInput, type TextInputProps } from '@/ui/design/controls/TextInput';
import { USERNAME_MAX_LENGTH } from './username';

const useSpokenNames = makeSpokenNames(
  { username: 'User Name', bio: 'Bio', clear: 'Clear' },
  { username: 'Nom d’utilisateur', bio: 'Bio', clear: 'Effacer' },
);

interface FieldProps extends TextInputProps {
  value: string;
  onChangeText: (text: string) => void;
}

export function UsernameField({ value, onChangeText, ...rest }: FieldProps) {
  const { username, clear } = useSpokenNames();
  return (
    <TextInput
      accessibilityLabel={username}
      value={value}
      onChangeText={onChangeText}
      maxLength={USERNAME_MAX_LENGTH}
      showCharacterLimit={true}
      autoComplete="username-new"
      textContentType="nickname"
      autoCorrect={false}
      icon={value ? 'close' : undefined}
      iconLabel={clear}
      onPressIcon={() => onChangeText('')}
      {...rest}
    />
  );
}

export function BioField(props: FieldProps) {
  const { bio } = useSpokenNames();
  return (
    <TextInput
      accessibilityLabel={bio}
      multiline={true}
      maxLength={500}
      autoCapitalize="sentences"
      {...props}
    />
  );
}
