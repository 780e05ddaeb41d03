import { TextInput, type TextInputProps } from '@/ui/design/controls/TextInput';
import { usePasswordMask } from '@/ui/shared/forms/usePasswordMask';

interface FormInputProps<Name extends string> extends Omit<TextInputProps, 'value' | 'error'> {
  form: {
    values: Partial<Record<Name, string>>;
    getError(name: Name): string | undefined;
    setValue(name: Name, value: string): void;
  };
  name: Name;
  /** Also the field's name for screen readers. */
  placeholder: string;
}

/** A text field of a form, with its message above it. */
export function FormInput<Name extends string>({ form, name, ...rest }: FormInputProps<Name>) {
  return (
    <TextInput
      accessibilityLabel={rest.placeholder}
      value={form.values[name]}
      onChangeText={(text) => form.setValue(name, text)}
      // An empty text keeps the line free, so that nothing moves when a message comes.
      error={form.getError(name) ?? ''}
      {...rest}
    />
  );
}

export const firstNameInput = {
  autoCapitalize: 'words',
  autoComplete: 'given-name',
  textContentType: 'givenName',
} as const satisfies Partial<TextInputProps>;

export const lastNameInput = {
  autoCapitalize: 'words',
  autoComplete: 'family-name',
  textContentType: 'familyName',
} as const satisfies Partial<TextInputProps>;

interface PasswordInputProps<Name extends string> extends FormInputProps<Name> {
  /** A new one, which password managers offer to make up. */
  isNew?: boolean;
  /** It was typed at another time, maybe by somebody else: a person who wants to see it types it anew. */
  isSaved?: boolean;
}

/** A masked field with an eye that shows what was typed. */
export function PasswordInput<Name extends string>({
  isNew = false,
  isSaved = false,
  ...rest
}: PasswordInputProps<Name>) {
  const mask = usePasswordMask();
  function press() {
    if (isSaved && mask.secureTextEntry) rest.form.setValue(rest.name, '');
    mask.onPressIcon();
  }
  return (
    <FormInput
      autoComplete={isNew ? 'new-password' : 'current-password'}
      textContentType={isNew ? 'newPassword' : 'password'}
      {...mask}
      onPressIcon={press}
      {...rest}
    />
  );
}
