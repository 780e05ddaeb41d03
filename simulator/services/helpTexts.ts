/*
 * Converts help entries to response objects in the reader's language and searches them.
 * `getHelpSerializers` fixes the address and language once, and `search` takes its result, so hits
 * are built by the same functions as the lists. The search runs on the converted entries, which
 * means that words match only in the language that the reader sees. Ids of instructions, steps and
 * solutions aren't stored but derived from positions in the content.
 */
import type { Cloud } from '../cloud.ts';
import type { Instructions, Problem, Question, Text } from '../content/help/entries.ts';
import { problems } from '../content/help/problems.ts';
import { questions } from '../content/help/questions.ts';
import type { HelpVideo } from '../content/help/videos.ts';
import { categoryIds } from './appliances.ts';

/** The category id for entries that belong to no appliance. */
export const NO_CATEGORY = 'NULL';

type Entry = Question | Problem;

/**
 * An entry without a category counts as NO_CATEGORY, so that id selects exactly the general
 * entries.
 */
const isOf = ({ category }: Entry, ids: readonly string[]) =>
  ids.includes(category ? categoryIds[category] : NO_CATEGORY);

/** Returns the entries of the given categories. Returns all entries if `categoryId` is undefined. */
export const filterByCategory = <Some extends Entry>(
  entries: readonly Some[],
  categoryId: string | undefined,
  ...otherIds: string[]
) => (categoryId ? entries.filter((entry) => isOf(entry, [categoryId, ...otherIds])) : entries);

/** Returns functions that convert the help's entries to the reader's language. */
export function getHelpSerializers({ url }: Cloud, isFrench: boolean) {
  // Each text is a pair with English first and French second, an order that all content must keep.
  const translate = (text: Text) => text[isFrench ? 1 : 0];
  const translateIfDefined = (text: Text | undefined) => text && translate(text);
  const picture = (name: string) => `${url}/media/${name}.png`;

  // Ids count from 1: the third step of the second instructions of question "q" gets "q-2-3". With
  // `screens`, a step has a title and the picture with the same number; without it, a description
  // and no picture. Reordering steps therefore changes their ids and the pictures they are paired
  // with.
  const serializeInstructions = (id: string, { steps, screens, note }: Instructions) => ({
    instruction_id: id,
    horizontal: Boolean(screens),
    description: translateIfDefined(note),
    steps: steps.map((text, index) => ({
      step_id: `${id}-${index + 1}`,
      ...(screens
        ? { title: translate(text), asset: { url: picture(`${screens}-${index + 1}`) } }
        : { description: translate(text) }),
    })),
  });
  // The illustration wins if a question has both kinds of picture.
  const showAsset = ({ illustration, image }: Question) => {
    if (illustration) return { type: 'illustration', url: picture(illustration) };
    return image ? { type: 'image', url: picture(image) } : undefined;
  };
  return {
    translate,
    // The still is found by the video's id, while all videos share one placeholder film.
    video: ({ title, ...film }: HelpVideo) => ({
      ...film,
      title: translate(title),
      photo: `${url}/media/${film.about_video_id}.jpg`,
      video: `${url}/media/placeholder.mp4`,
    }),
    question: (entry: Question) => ({
      faq_id: entry.faq_id,
      question: translate(entry.question),
      answer: translateIfDefined(entry.answer),
      asset: showAsset(entry),
      link: entry.link && {
        text: translate(entry.link.text),
        icon: picture(entry.link.icon),
        url: `${url}/${entry.link.page}`,
      },
    }),
    // Questions without instructions give an empty list, so callers can flatten the result without
    // a check.
    instructions: ({ faq_id, instructions = [] }: Question) =>
      instructions.map((entry, index) => serializeInstructions(`${faq_id}-${index + 1}`, entry)),
    problem: ({ troubleshooting_id, title }: Problem) => ({ troubleshooting_id, title: translate(title) }),
    solutions: ({ troubleshooting_id, solutions }: Problem) =>
      solutions.map(({ issue, solution }, index) => ({
        solution_id: `${troubleshooting_id}-${index + 1}`,
        issue: translateIfDefined(issue),
        solution: translate(solution),
      })),
  };
}

export const sectionTitles = {
  about: ['Getting started', 'Pour commencer'],
  faq: ['Questions', 'Questions'],
  troubleshooting: ['Problems', 'Problèmes'],
} as const;

/** Removes accents, capitals and hyphens, as users may type without them. */
const simplify = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\p{M}-]/gu, '')
    .toLowerCase();

/**
 * Searches the entries of an appliance. Entries with all words in their title come first, then those with all words in
 * their texts.
 */
export function search(
  serializers: ReturnType<typeof getHelpSerializers>,
  text: string,
  indices: readonly string[],
  group: string,
) {
  // The title is repeated beside `_source` only to rank the hits, and is removed again at the end.
  const all = [
    ...filterByCategory(questions, group).map((entry) => ({
      _id: entry.faq_id,
      _index: 'faq-1',
      title: serializers.translate(entry.question),
      _source: {
        ...serializers.question(entry),
        section: { title: serializers.translate(sectionTitles.faq) },
        instructions: serializers.instructions(entry),
      },
    })),
    ...filterByCategory(problems, group).map((entry) => ({
      _id: entry.troubleshooting_id,
      _index: 'troubleshooting-1',
      title: serializers.translate(entry.title),
      _source: {
        ...serializers.problem(entry),
        section: { title: serializers.translate(sectionTitles.troubleshooting) },
        solutions: serializers.solutions(entry),
      },
    })),
  ];
  // Both sides are simplified, so "wifi" finds "Wi-Fi". A word may match in the middle of another,
  // and a text without words matches every entry.
  const words = simplify(text).split(/\s+/).filter(Boolean);
  const hasWords = (content: string) => words.every((word) => simplify(content).includes(word));
  // Indices are compared by prefix, so "faq" selects "faq-1". The section is left out of the
  // searched texts, or else typing its title would find all of its entries.
  const found = all.filter(
    ({ _index, _source }) =>
      indices.some((index) => _index.startsWith(index)) &&
      hasWords(listTexts({ ..._source, section: undefined }).join(' ')),
  );
  // The second filter is the exact opposite of the first, so no hit is lost or doubled, and both
  // parts keep the order of the content.
  return [
    ...found.filter(({ title }) => hasWords(title)),
    ...found.filter(({ title }) => !hasWords(title)),
  ].map(({ title: _title, ...hit }) => hit);
}

/** All readable texts in an entry, without ids and addresses. */
function listTexts(content: unknown, key = ''): string[] {
  // Texts in an array have their index as key, so they are kept. Numbers, booleans and undefined
  // members give no text.
  if (typeof content === 'string') return /(_id|^url|^type|^icon)$/.test(key) ? [] : [content];
  if (typeof content !== 'object' || !content) return [];
  return Object.entries(content).flatMap(([name, value]) => listTexts(value, name));
}
