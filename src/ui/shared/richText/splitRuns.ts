/** Plain text, or the properties of a tagged part. */
type StyledRun = string | Record<string, unknown>;

const TAG = /<text((?:\s+\w+(?:="[^"]*")?)*)\s*>([\s\S]*?)<\/text>/g;
const ATTRIBUTE = /(\w+)(?:="([^"]*)")?/g;
const flags: Record<string, boolean> = { true: true, false: false };

/**
 * Splits a text from a service into its plain and its tagged parts. Example:
 *     Your oven <text bold color="textAccent">now bakes</text> bread.
 */
export function splitRuns(text: string): StyledRun[] {
  const runs: StyledRun[] = [];
  let end = 0;
  for (const { 0: tag, 1: attributes = '', 2: children = '', index } of text.matchAll(TAG)) {
    runs.push(text.slice(end, index));
    const named = [...attributes.matchAll(ATTRIBUTE)].map(([, name = '', value = 'true']) => [
      name,
      flags[value] ?? value,
    ]);
    runs.push({ ...Object.fromEntries(named), children });
    end = index + tag.length;
  }
  runs.push(text.slice(end));
  return runs.filter((run) => run !== '');
}

/** Returns the text without its tags, for screen readers. */
export const removeTags = (text: string): string => text.replace(TAG, '$2');
