/**
 * Formats an American number as "(800) 555-0142", or as "+1 (800) 555-0142" if it includes the country code. Returns
 * null for any other text.
 */
export function formatPhoneNumber(number: string | number): string | null {
  const digits = String(number).replace(/\D/g, '');
  const [, country, area, exchange, line] = /^(1?)(\d{3})(\d{3})(\d{4})$/.exec(digits) ?? [];
  return area ? `${country && '+1 '}(${area}) ${exchange}-${line}` : null;
}
