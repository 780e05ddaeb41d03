import { beforeAll, describe, expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { DEFAULT_LANGUAGE, type Language, SUPPORTED_LANGUAGES } from '@/platform/locale';
import { english } from './english';
import type { Namespace } from './keys';
import { type LanguageTexts, loadTexts, resources } from './resources';
import { parseTemplate, type TemplatePart } from './template';
import type { TextEntry } from './translator';

type TextsByPath = Map<string, string>;

/** Returns all texts of a table, keyed by their path. A list counts as one text. */
function getTexts(entry: TextEntry, path = ''): TextsByPath {
  if (typeof entry === 'string') return new Map([[path, entry]]);
  if (Array.isArray(entry)) return new Map([[path, entry.join('\n')]]);
  return new Map(
    Object.entries(entry).flatMap(([key, value]) => [...getTexts(value, path ? `${path}.${key}` : key)]),
  );
}

/** Returns the parts of a text that code replaces: placeholders with their formats, nested keys and tags. */
const listPlaceholders = (text = '') =>
  parseTemplate(text)
    .filter((part) => typeof part !== 'string')
    .map((part) => JSON.stringify(part))
    .sort();

const addPrefix = (group: string, keys: string) => keys.split(' ').map((key) => `${group}.${key}`);

type Keys = Partial<Record<Language, Partial<Record<Namespace, string[]>>>>;

/** Texts that exist only in English, because users of the other languages never see them. */
const englishOnly: Keys = {
  'fr-CA': {
    components: [
      'guidedCookingBottomContent.tip',
      ...addPrefix('guidedCookingStepCard', 'stepNumber tip'),
      'probeDisplayCard.notificationCategory',
    ],
    portal: [
      'guidedCooking.ingredients.title',
      ...addPrefix('guidedCooking.more', 'cookMode cookModeAlwaysOn endCook ingredients title'),
      'selectDeviceDrawer.probeNumber',
    ],
    screens: [
      ...addPrefix(
        'guidedCooking.deviceCard',
        'cookingTitle pause remaining resume selectButton selectPrompt startButton startSubtitleOn startTitle subtitleSeparator',
      ),
      ...addPrefix(
        'guidedCooking.deviceStatus',
        'connecting cooking disconnected done paused preheating ready',
      ),
      ...addPrefix('guidedCooking.outOfRange', 'back skip'),
      ...addPrefix(
        'guidedCooking.timerCard',
        'button connect duration forDuration runningSubtitle runningTitle start title',
      ),
      ...addPrefix('guidedCooking.timerNotificationFallback', 'body title'),
      ...addPrefix('guidedCooking.viewMode', 'allSteps carousel'),
      ...addPrefix('guidedCooking', 'stepIndicator timerPaused'),
    ],
  },
};

/** Texts that exist in another language, but not in English. */
const additional: Keys = {
  'fr-CA': {
    screens: [
      ...addPrefix('forgotPassword', 'button error subTitle successMessage'),
      'signUp.invalidEmail',
      'updateEmail.error',
    ],
  },
};

/** Texts that start or end with a space where the English ones don't, or the reverse. The word order requires it. */
const ownEdges: Keys = { 'fr-CA': { screens: ['preferenceFirmwareUpdate.connectWifi'] } };

const others = SUPPORTED_LANGUAGES.filter((language) => language !== DEFAULT_LANGUAGE);

// Load all languages, because browsers load them one by one.
beforeAll(async () => void (await Promise.all(SUPPORTED_LANGUAGES.map(loadTexts))));

describe.each([
  ['common', 704],
  ['components', 815],
  ['errors', 140],
  ['portal', 811],
  ['screens', 1017],
] as const)('%s', (namespace, leastTexts) => {
  const en = getTexts(english[namespace]);
  const getTextsIn = (language: Language) => getTexts((resources[language] as LanguageTexts)[namespace]);

  test("the number of texts hasn't changed, so that a merge can't remove a text from all languages", () => {
    expect(en.size).toBeGreaterThanOrEqual(leastTexts);
  });

  test.each(others)('the texts in %s are complete', (language) => {
    const own = getTextsIn(language);
    expect([...en.keys()].filter((key) => !own.has(key)).sort()).toEqual(
      (englishOnly[language]?.[namespace] ?? []).sort(),
    );
    expect([...own.keys()].filter((key) => !en.has(key)).sort()).toEqual(
      (additional[language]?.[namespace] ?? []).sort(),
    );
  });

  test.each(others)('the texts in %s have the same placeholders and tags as the English ones', (language) => {
    const own = getTextsIn(language);
    const shared = [...own.keys()].filter((key) => en.has(key));
    const getPlaceholders = (texts: TextsByPath) =>
      Object.fromEntries(shared.map((key) => [key, listPlaceholders(texts.get(key))]));
    expect(getPlaceholders(own)).toEqual(getPlaceholders(en));
  });

  test.each(others)(
    'the texts in %s start and end with a space where the English ones do, because views join them',
    (language) => {
      const own = getTextsIn(language);
      const edges = (text = '') => [text !== text.trimStart(), text !== text.trimEnd()].join();
      const odd = [...own.keys()].filter((key) => en.has(key) && edges(en.get(key)) !== edges(own.get(key)));
      expect(odd).toEqual(ownEdges[language]?.[namespace] ?? []);
    },
  );

  test.each(SUPPORTED_LANGUAGES)(
    'in %s all placeholders and tags are valid, and nested texts exist',
    (language) => {
      const faults = [...getTextsIn(language)].flatMap(([key, text]) =>
        parseTemplate(text)
          .filter((part) => (typeof part === 'string' ? /\{\{|\}\}|\$t\(|<\/?\d/.test(part) : !nests(part)))
          .map((part) => `${key}: ${JSON.stringify(part)}`),
      );
      expect(faults).toEqual([]);
    },
  );
});

function nests(part: TemplatePart): boolean {
  if (typeof part === 'string' || !('key' in part)) return true;
  // If the key contains a placeholder, only check that the group before the placeholder exists.
  const path = part.key.map((piece) => (typeof piece === 'string' ? piece : '*')).join('');
  const [namespace = '', rest = ''] = path.split(':');
  let entry: unknown = english[namespace as keyof typeof english];
  for (const segment of rest.split('.')) {
    if (segment.includes('*')) return typeof entry === 'object';
    entry = (entry as Record<string, unknown> | undefined)?.[segment];
  }
  return typeof entry === 'string';
}

test('each alert of a cook has its texts', () => {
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
