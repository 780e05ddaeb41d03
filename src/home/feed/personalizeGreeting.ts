/** Placeholder for the name, with the comma and the space before it. */
const NAME = /,? ?<[^>]*>/;

/**
 * Replaces the placeholder in a greeting, a word in angle brackets, with the first name. Removes it if there is no
 * name.
 */
export function personalizeGreeting(greeting: string, firstName?: string | null): string {
  if (!firstName) return greeting.replace(NAME, '');
  // A function, because `replace` would treat characters like "$&" in a text as a pattern.
  return greeting.replace(/<[^>]*>/, () => firstName);
}
