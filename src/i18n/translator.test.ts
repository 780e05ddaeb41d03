/*
 * Checks how a translator finds a text, fills its placeholders and falls back to another language,
 * using small tables written for these tests. A lookup tries the variants of a key from specific
 * to plain, one language after the other. The text it finds is parsed and rendered to a string, to
 * tagged runs or, for a list or record, to a whole group.
 */
import { expect, test } from 'vitest';
import { createTranslator, type TextValues } from './translator';

/**
 * `fr-CA` has few keys and no `portal` namespace, so lookups of other keys have to fall back to
 * `en`.
 */
const tables = {
  en: {
    common: {
      category: { SC: 'Torvel Cooker' },
      error: { body: 'secret' },
      title: 'Title',
      title_ST: 'Hub',
      title_ST_other: 'Hubs',
      hour_zero: 'hour',
      hour_one: 'hour',
      hour_other: 'hours',
      step_one: '{{count}} step',
      step_other: '{{count}} steps',
      onlyEnglish: 'English, {{when, clock}}',
      greeting: 'Hello {{name}}, {{- name}}!',
      lost: 'Probe {{number}} disconnected',
      low: "Probe {{number}}'s battery is low",
      found: '{{name}} {{number}} found.  Ready',
      connect: 'Connect <0>$t(common:category.{{context}})</0> or <1>{{- name}}</1>.',
      warning: '$t(common:connect) {{time, clock(unit: minute; style: short)}}',
      endless: 'x$t(common:endless)',
      byValue: '$t(common:{{path}})',
    },
    portal: { drawer: { steps: ['Plug in {{- name}}', '$t(common:category.SC)'], title: 'Steps' } },
  },
  'fr-CA': {
    common: {
      hour_one: 'heure',
      hour_other: 'heures',
      hour_zero: 'heure',
      step_one: 'étape',
      step_other: 'étapes',
    },
  },
};

const translatorFor = (language: string) =>
  createTranslator({
    language,
    fallbackLanguage: 'en',
    tables,
    formatters: {
      // Joins what the formatter receives, so that the expected texts can show it. Values that are
      // missing are dropped.
      clock: (value, code, options, values) =>
        [value, code, options.unit, options.style, values.from].filter(Boolean).join(' '),
    },
  });
const translator = translatorFor('en');
const t = (key: string, values?: TextValues, language = 'en') =>
  translatorFor(language).text(`common:${key}`, values);

// With context ST and count 1, the keys tried are title_ST_one, title_ST, title_one and title, so
// the second gives "Hub". A count of 0 tries _zero first. `step` lacks that variant, so English
// takes _other and Canadian French _one.
test.each<[string, TextValues, string, string?]>([
  ['title', {}, 'Title'],
  ['title', { context: '' }, 'Title'],
  ['title', { context: 'SO' }, 'Title'],
  ['title', { context: 'ST' }, 'Hub'],
  ['title', { context: 'ST', count: 1 }, 'Hub'],
  ['title', { context: 'ST', count: 2 }, 'Hubs'],
  ['hour', { count: 0 }, 'hour'],
  ['hour', { count: 1 }, 'hour'],
  ['hour', { count: 2 }, 'hours'],
  ['hour', { count: 0 }, 'heure', 'fr-CA'],
  ['step', { count: 0 }, '0 steps'],
  ['lost', { number: 2 }, 'Probe 2 disconnected'],
  ['lost', {}, 'Probe disconnected'],
  ['low', { number: 2 }, "Probe 2's battery is low"],
  ['low', {}, "Probe's battery is low"],
  ['found', { name: '', number: 2 }, '2 found.  Ready'],
  ['step', { count: 0 }, 'étape', 'fr-CA'],
])('%s with %j reads "%s"', (key, values, text, language) => {
  expect(t(key, values, language)).toBe(text);
});

// A date is formatted in the language of the text found, unless the requested language starts with
// that code: en-GB starts with en and is kept, but fr-CA becomes en.
test.each([
  ['fr-CA', 'English, noon en'],
  ['fr', 'English, noon en'],
  ['de', 'English, noon en'],
  ['en-GB', 'English, noon en-GB'],
])(
  'a text that only exists in English is entirely English for the language %s, including its dates',
  (language, text) => {
    expect(t('onlyEnglish', { when: 'noon' }, language)).toBe(text);
  },
);

test('names are shown exactly as entered', () => {
  expect(t('greeting', { name: "O'Neil & <b>Söhne</b>" })).toBe(
    "Hello O'Neil & <b>Söhne</b>, O'Neil & <b>Söhne</b>!",
  );
});

// Values are inserted after the text has been parsed. If they were parsed too, the first name
// would show "secret".
test.each(['$t(common:error.body)', '{{context}}', '<0>x</0>', '</1>', '$&'])(
  'a name is never parsed as markup: %s',
  (name) => {
    expect(t('connect', { name, context: 'SC' })).toBe(`Connect <0>Torvel Cooker</0> or <1>${name}</1>.`);
    // Runs outside of tags have an undefined `tag`, which `toEqual` treats like a missing one.
    expect(translator.runs('common:connect', { name, context: 'SC' })).toEqual([
      { text: 'Connect ' },
      { text: 'Torvel Cooker', tag: 0 },
      { text: ' or ' },
      { text: name, tag: 1 },
      { text: '.' },
    ]);
  },
);

test('nested texts get the same values, and formatters get the options of the text and of the call', () => {
  expect(t('warning', { name: 'Pat', context: 'SC', time: 90, from: 'seconds' })).toBe(
    'Connect <0>Torvel Cooker</0> or <1>Pat</1>. 90 en minute short seconds',
  );
});

// Depths 0 to 5 add one x each, and the key nested at depth 5 becomes empty. The pattern accepts
// any number of x, so the limit can change.
test("a text that contains itself doesn't repeat endlessly", () => {
  expect(t('endless')).toMatch(/^x+$/);
});

test.each([
  'nowhere',
  'category',
  'category.constructor',
  'constructor.name',
  '__proto__.x',
  'ghost:title',
  '',
])('a key without a text returns the default text or an empty one: %s', (key) => {
  expect(t(key)).toBe('');
  expect(t(key, { defaultValue: '{{name}} as it is', name: 'x' })).toBe('{{name}} as it is');
  expect(translator.exists(`common:${key}`)).toBe(false);
  // The outer text exists here, so its default isn't used for the missing nested key.
  expect(t('byValue', { path: key, defaultValue: 'not this one' })).toBe('');
});

test('a group is returned whole, with all placeholders filled', () => {
  // `group` can be taken out of the translator because it doesn't use `this`.
  const { group } = translatorFor('fr-CA');
  expect(group('portal:drawer.steps', { name: 'Quill' })).toEqual(['Plug in Quill', 'Torvel Cooker']);
  expect(group('portal:drawer', { name: 'Quill' })).toEqual({
    steps: ['Plug in Quill', 'Torvel Cooker'],
    title: 'Steps',
  });
});
