import { describe, expect, test } from 'vitest';
import { english } from './english';
import { french } from './french';
import { compile, type Part } from './template';
import type { Entry } from './translator';

type Leaves = Map<string, string>;

/** Every text of a table by its path; the texts of a list count as one. */
function leavesOf(entry: Entry, path = ''): Leaves {
  if (typeof entry === 'string') return new Map([[path, entry]]);
  if (Array.isArray(entry)) return new Map([[path, entry.join('\n')]]);
  return new Map(
    Object.entries(entry).flatMap(([key, value]) => [...leavesOf(value, path ? `${path}.${key}` : key)]),
  );
}

/** What the code fills in: placeholders with their formats, nested keys and tags. */
const marks = (text = '') =>
  compile(text)
    .filter((part) => typeof part !== 'string')
    .map((part) => JSON.stringify(part))
    .sort();

const under = (group: string, keys: string) => keys.split(' ').map((key) => `${group}.${key}`);

// French shows the English text of these; no French reader gets to see them.
const englishOnly: Record<string, string[]> = {
  components: [
    'guidedCookingBottomContent.tip',
    ...under('guidedCookingStepCard', 'stepNumber tip'),
    'probeDisplayCard.notificationCategory',
  ],
  portal: [
    'guidedCooking.ingredients.title',
    ...under('guidedCooking.more', 'cookMode cookModeAlwaysOn endCook ingredients title'),
    'selectDeviceDrawer.probeNumber',
  ],
  screens: [
    ...under(
      'guidedCooking.deviceCard',
      'cookingTitle pause remaining resume selectButton selectPrompt startButton startSubtitleOn startTitle subtitleSeparator',
    ),
    ...under('guidedCooking.deviceStatus', 'connecting cooking disconnected done paused preheating ready'),
    ...under('guidedCooking.outOfRange', 'back skip'),
    ...under(
      'guidedCooking.timerCard',
      'button connect duration forDuration runningSubtitle runningTitle start title',
    ),
    ...under('guidedCooking.timerNotificationFallback', 'body title'),
    ...under('guidedCooking.viewMode', 'allSteps carousel'),
    ...under('guidedCooking', 'stepIndicator timerPaused'),
  ],
};

const frenchOnly: Record<string, string[]> = {
  screens: [
    ...under('forgotPassword', 'button error subTitle successMessage'),
    'signUp.invalidEmail',
    'updateEmail.error',
  ],
};

describe.each([
  ['common', 595],
  ['components', 815],
  ['errors', 140],
  ['portal', 811],
  ['screens', 1017],
] as const)('%s', (namespace, leastTexts) => {
  const en = leavesOf(english[namespace]);
  const fr = leavesOf(french[namespace]);

  test('both languages are complete', () => {
    // A row that gets lost in a merge is lost in both languages.
    expect(en.size).toBeGreaterThanOrEqual(leastTexts);
    expect([...en.keys()].filter((key) => !fr.has(key)).sort()).toEqual(
      (englishOnly[namespace] ?? []).sort(),
    );
    expect([...fr.keys()].filter((key) => !en.has(key)).sort()).toEqual((frenchOnly[namespace] ?? []).sort());
  });

  test('French texts are filled as their English rows are', () => {
    const shared = [...fr.keys()].filter((key) => en.has(key));
    const marksOf = (leaves: Leaves) =>
      Object.fromEntries(shared.map((key) => [key, marks(leaves.get(key))]));
    expect(marksOf(fr)).toEqual(marksOf(en));
  });

  test('French texts keep the blanks at the edges, by which views join texts', () => {
    const edges = (text = '') => [text !== text.trimStart(), text !== text.trimEnd()].join();
    const others = [...fr.keys()].filter((key) => en.has(key) && edges(en.get(key)) !== edges(fr.get(key)));
    expect(others).toEqual(namespace === 'screens' ? ['preferenceFirmwareUpdate.connectWifi'] : []);
  });

  test('no mark is misspelled, and nested texts exist', () => {
    const faults = [...en, ...fr].flatMap(([key, text]) =>
      compile(text)
        .filter((part) => (typeof part === 'string' ? /\{\{|\}\}|\$t\(|<\/?\d/.test(part) : !nests(part)))
        .map((part) => `${key}: ${JSON.stringify(part)}`),
    );
    expect(faults).toEqual([]);
  });
});

function nests(part: Part): boolean {
  if (typeof part === 'string' || !('key' in part)) return true;
  // A key that ends in a placeholder has to name a group.
  const path = part.key.map((piece) => (typeof piece === 'string' ? piece : '*')).join('');
  const [namespace = '', rest = ''] = path.split(':');
  let entry: unknown = english[namespace as keyof typeof english];
  for (const segment of rest.split('.')) {
    if (segment.includes('*')) return typeof entry === 'object';
    entry = (entry as Record<string, unknown> | undefined)?.[segment];
  }
  return typeof entry === 'string';
}
