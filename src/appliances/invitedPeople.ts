import { isValidEmail } from '@/base/email';

type AddressError = 'invalidEmail' | 'inviteSelf';

/** One address field: what is written in it, and what is wrong with it. */
export interface AddressField {
  text: string;
  error?: AddressError;
}

function findAddressError(text: string, ownEmail: string | undefined): AddressError | undefined {
  if (!isValidEmail(text)) return 'invalidEmail';
  return text === ownEmail ? 'inviteSelf' : undefined;
}

/** The field after the person has left it. */
export function checkField({ text }: AddressField, ownEmail: string | undefined): AddressField {
  const trimmed = text.trim();
  return { text: trimmed, error: text ? findAddressError(trimmed, ownEmail) : undefined };
}

/** The people who get an invitation. An address that is none holds all of them back, and the own one is only left out. */
export function findRecipients(fields: readonly AddressField[], ownEmail: string | undefined) {
  const checked = fields.map((field): AddressField => {
    const text = field.text.trim();
    return { text, error: text ? findAddressError(text, ownEmail) : undefined };
  });
  const recipients = checked.some(({ error }) => error === 'invalidEmail')
    ? []
    : checked.filter(({ text, error }) => text && !error).map(({ text }) => text);
  return { checked, recipients: [...new Set(recipients)] };
}
