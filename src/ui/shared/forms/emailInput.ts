import type { TextInputProps } from 'react-native';

/** What a field for an e-mail address tells the phone's keyboard and its helpers. */
export const emailInput = {
  keyboardType: 'email-address',
  autoComplete: 'email',
  textContentType: 'emailAddress',
  autoCorrect: false,
  // Android's autofill service would lay its own offer over the field.
  importantForAutofill: 'no',
} as const satisfies Partial<TextInputProps>;
