/** The comma and the blank before it only lead to the name. */
const NAME = /,? ?<[^>]*>/;

/** Puts the first name where the greeting has a word in angle brackets, or takes that word out. */
export function nameGreeting(greeting: string, firstName?: string | null): string {
  if (!firstName) return greeting.replace(NAME, '');
  // By a function: in a text "$&" would stand for what was found.
  return greeting.replace(/<[^>]*>/, () => firstName);
}
