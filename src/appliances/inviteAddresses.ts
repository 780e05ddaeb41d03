import { isValidEmail } from '@/base/email';

type AddressError = 'invalidEmail' | 'inviteSelf';

export interface EmailField {
  text: string;
  error?: AddressError;
}

function findAddressError(text: string, ownEmail: string | undefined): AddressError | undefined {
  if (!isValidEmail(text)) return 'invalidEmail';
  return text === ownEmail ? 'inviteSelf' : undefined;
}

/** Trims and checks a field when it loses the focus. */
export function validateEmailField({ text }: EmailField, ownEmail: string | undefined): EmailField {
  const trimmed = text.trim();
  return { text: trimmed, error: text ? findAddressError(trimmed, ownEmail) : undefined };
}

/**
 * Returns the addresses to invite. If any address is invalid, returns none. The user's own address is left out, but
 * doesn't count as invalid.
 */
export function findRecipients(fields: readonly EmailField[], ownEmail: string | undefined) {
  const checked = fields.map((field): EmailField => {
    const text = field.text.trim();
    return { text, error: text ? findAddressError(text, ownEmail) : undefined };
  });
  const recipients = checked.some(({ error }) => error === 'invalidEmail')
    ? []
    : checked.filter(({ text, error }) => text && !error).map(({ text }) => text);
  return { checked, recipients: [...new Set(recipients)] };
}
