/** A piece of a text as it is, or the properties that a tag gives it. */
type StyledRun = string | Record<string, unknown>;

const TAG = /<text((?:\s+\w+(?:="[^"]*")?)*)\s*>([\s\S]*?)<\/text>/g;
const ATTRIBUTE = /(\w+)(?:="([^"]*)")?/g;
const flags: Record<string, boolean> = { true: true, false: false };

/**
 * Finds the runs of a remote text that are drawn differently:
 *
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
