import { beforeAll, describe, expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { DEFAULT_LANGUAGE, type Language, SUPPORTED_LANGUAGES } from '@/platform/locale';
import { english } from './english';
import type { Namespace } from './keys';
import { loadTexts, resources, type Tables } from './resources';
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

type Keys = Partial<Record<Language, Partial<Record<Namespace, string[]>>>>;

/** By language, the texts that are English in it, as none of its readers gets to see them. */
const englishOnly: Keys = {
  'fr-CA': {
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
  },
};

/** The texts that English doesn't have. */
const additional: Keys = {
  'fr-CA': {
    screens: [
      ...under('forgotPassword', 'button error subTitle successMessage'),
      'signUp.invalidEmail',
      'updateEmail.error',
    ],
  },
};

/** The texts whose edges are no English ones, as their order is another. */
const ownEdges: Keys = { 'fr-CA': { screens: ['preferenceFirmwareUpdate.connectWifi'] } };

const others = SUPPORTED_LANGUAGES.filter((language) => language !== DEFAULT_LANGUAGE);

// As a browser does: phones have all of them.
beforeAll(async () => void (await Promise.all(SUPPORTED_LANGUAGES.map(loadTexts))));

describe.each([
  ['common', 704],
  ['components', 815],
  ['errors', 140],
  ['portal', 811],
  ['screens', 1017],
] as const)('%s', (namespace, leastTexts) => {
  const en = leavesOf(english[namespace]);
  const leavesIn = (language: Language) => leavesOf((resources[language] as Tables)[namespace]);

  test('no row got lost in a merge, which loses it in all languages', () => {
    expect(en.size).toBeGreaterThanOrEqual(leastTexts);
  });

  test.each(others)('the texts in %s are complete', (language) => {
    const own = leavesIn(language);
    expect([...en.keys()].filter((key) => !own.has(key)).sort()).toEqual(
      (englishOnly[language]?.[namespace] ?? []).sort(),
    );
    expect([...own.keys()].filter((key) => !en.has(key)).sort()).toEqual(
      (additional[language]?.[namespace] ?? []).sort(),
    );
  });

  test.each(others)('the texts in %s are filled as their English rows are', (language) => {
    const own = leavesIn(language);
    const shared = [...own.keys()].filter((key) => en.has(key));
    const marksOf = (leaves: Leaves) =>
      Object.fromEntries(shared.map((key) => [key, marks(leaves.get(key))]));
    expect(marksOf(own)).toEqual(marksOf(en));
  });

  test.each(others)('the texts in %s keep the blanks at the edges, by which views join texts', (language) => {
    const own = leavesIn(language);
    const edges = (text = '') => [text !== text.trimStart(), text !== text.trimEnd()].join();
    const odd = [...own.keys()].filter((key) => en.has(key) && edges(en.get(key)) !== edges(own.get(key)));
    expect(odd).toEqual(ownEdges[language]?.[namespace] ?? []);
  });

  test.each(SUPPORTED_LANGUAGES)('in %s no mark is misspelled, and nested texts exist', (language) => {
    const faults = [...leavesIn(language)].flatMap(([key, text]) =>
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

test('each alert of a cook has its words', () => {
  const { notificationCategory, notificationCategoryDescription, notificationCategoryShortDisplayText } =
    english.common;
  const groups = [
    notificationCategory,
    notificationCategoryDescription,
    notificationCategoryShortDisplayText,
  ];
  const wordless = Object.entries(NOTIFICATION_CATEGORY_NUM).filter(
    ([, number]) => !groups.every((group) => String(number) in group),
  );
  expect(wordless).toEqual([]);
});
