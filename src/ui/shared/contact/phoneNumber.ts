/** "(800) 555-0142" of an American number, which has ten digits and maybe its country's 1 before them; null of any other text. */
export function formatPhoneNumber(number: string | number): string | null {
  const digits = String(number).replace(/\D/g, '');
  const [, country, area, exchange, line] = /^(1?)(\d{3})(\d{3})(\d{4})$/.exec(digits) ?? [];
  return area ? `${country && '+1 '}(${area}) ${exchange}-${line}` : null;
}
