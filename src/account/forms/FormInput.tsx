import { TextInput, type TextInputProps } from '@/ui/design/controls/TextInput';
import { usePasswordMask } from '@/ui/shared/forms/usePasswordMask';

interface FormInputProps<Name extends string> extends Omit<TextInputProps, 'value' | 'error'> {
  form: {
    values: Partial<Record<Name, string>>;
    getError(name: Name): string | undefined;
    setValue(name: Name, value: string): void;
  };
  name: Name;
  /** Placeholder of the field. Screen readers also use it as the field's name. */
  placeholder: string;
}

/** A text field of a form, with its error message above it. */
export function FormInput<Name extends string>({ form, name, ...rest }: FormInputProps<Name>) {
  return (
    <TextInput
      accessibilityLabel={rest.placeholder}
      value={form.values[name]}
      onChangeText={(text) => form.setValue(name, text)}
      // An empty text reserves the line for the message, so that the form doesn't move when an error appears.
      error={form.getError(name) ?? ''}
      {...rest}
    />
  );
}

export const firstNameInputProps = {
  autoCapitalize: 'words',
  autoComplete: 'given-name',
  textContentType: 'givenName',
} as const satisfies Partial<TextInputProps>;

export const lastNameInputProps = {
  autoCapitalize: 'words',
  autoComplete: 'family-name',
  textContentType: 'familyName',
} as const satisfies Partial<TextInputProps>;

interface PasswordInputProps<Name extends string> extends FormInputProps<Name> {
  /** Whether the user chooses a new password. Password managers then offer to generate one. */
  isNew?: boolean;
  /**
   * Whether the password was saved by the phone. The button that shows the password then clears the field first,
   * because someone else may be using the phone.
   */
  isSaved?: boolean;
}

/** A masked field with a button that shows the password. */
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
