import type { TextInputProps } from 'react-native';

/** Properties of a text field for an e-mail address. */
export const emailInputProps = {
  keyboardType: 'email-address',
  autoComplete: 'email',
  textContentType: 'emailAddress',
  autoCorrect: false,
  // Turn off Android's autofill, which would cover the field with its suggestion.
  importantForAutofill: 'no',
} as const satisfies Partial<TextInputProps>;
