import type { Cloud } from '../cloud.ts';
import type { Problem, Question, Text, Way } from '../content/help/entries.ts';
import { problems } from '../content/help/problems.ts';
import { questions } from '../content/help/questions.ts';
import type { Film } from '../content/help/videos.ts';
import { categoryIds } from './appliances.ts';

/** Stands for what belongs to no appliance. */
export const NO_CATEGORY = 'NULL';

type Entry = Question | Problem;

const isOf = ({ category }: Entry, ids: readonly string[]) =>
  ids.includes(category ? categoryIds[category] : NO_CATEGORY);

export const inCategory = <Some extends Entry>(entries: readonly Some[], categoryId: string | undefined) =>
  categoryId ? entries.filter((entry) => isOf(entry, [categoryId])) : entries;

/** Writes the entries for one reader. */
export function speak({ url }: Cloud, isFrench: boolean) {
  const say = (text: Text) => text[isFrench ? 1 : 0];
  const sayIf = (text: Text | undefined) => text && say(text);
  const picture = (name: string) => `${url}/media/${name}.png`;

  const showWay = (id: string, { steps, screens, note }: Way) => ({
    instruction_id: id,
    horizontal: Boolean(screens),
    description: sayIf(note),
    steps: steps.map((text, index) => ({
      step_id: `${id}-${index + 1}`,
      ...(screens
        ? { title: say(text), asset: { url: picture(`${screens}-${index + 1}`) } }
        : { description: say(text) }),
    })),
  });
  const showAsset = ({ illustration, image }: Question) => {
    if (illustration) return { type: 'illustration', url: picture(illustration) };
    return image ? { type: 'image', url: picture(image) } : undefined;
  };
  return {
    say,
    film: ({ title, ...film }: Film) => ({
      ...film,
      title: say(title),
      photo: `${url}/media/${film.about_video_id}.jpg`,
      video: `${url}/media/placeholder.mp4`,
    }),
    question: (entry: Question) => ({
      faq_id: entry.faq_id,
      question: say(entry.question),
      answer: sayIf(entry.answer),
      asset: showAsset(entry),
      link: entry.link && {
        text: say(entry.link.text),
        icon: picture(entry.link.icon),
        url: `${url}/${entry.link.page}`,
      },
    }),
    instructions: ({ faq_id, ways = [] }: Question) =>
      ways.map((way, index) => showWay(`${faq_id}-${index + 1}`, way)),
    problem: ({ troubleshooting_id, title }: Problem) => ({ troubleshooting_id, title: say(title) }),
    solutions: ({ troubleshooting_id, solutions }: Problem) =>
      solutions.map(({ issue, solution }, index) => ({
        solution_id: `${troubleshooting_id}-${index + 1}`,
        issue: sayIf(issue),
        solution: say(solution),
      })),
  };
}

export const sectionTitles = {
  about: ['Getting started', 'Pour commencer'],
  faq: ['Questions', 'Questions'],
  troubleshooting: ['Problems', 'Problèmes'],
} as const;

/** Without accents, capitals and hyphens, as people type. */
const simplify = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\p{M}-]/gu, '')
    .toLowerCase();

/** What is found in an appliance's entries: first where the title has all words, then where the texts do. */
export function search(
  speech: ReturnType<typeof speak>,
  text: string,
  indices: readonly string[],
  group: string,
) {
  const all = [
    ...inCategory(questions, group).map((entry) => ({
      _id: entry.faq_id,
      _index: 'faq-1',
      title: speech.say(entry.question),
      _source: {
        ...speech.question(entry),
        section: { title: speech.say(sectionTitles.faq) },
        instructions: speech.instructions(entry),
      },
    })),
    ...inCategory(problems, group).map((entry) => ({
      _id: entry.troubleshooting_id,
      _index: 'troubleshooting-1',
      title: speech.say(entry.title),
      _source: {
        ...speech.problem(entry),
        section: { title: speech.say(sectionTitles.troubleshooting) },
        solutions: speech.solutions(entry),
      },
    })),
  ];
  const words = simplify(text).split(/\s+/).filter(Boolean);
  const hasWords = (where: string) => words.every((word) => simplify(where).includes(word));
  const found = all.filter(
    ({ _index, _source }) =>
      indices.some((index) => _index.startsWith(index)) &&
      hasWords(listTexts({ ..._source, section: undefined }).join(' ')),
  );
  return [
    ...found.filter(({ title }) => hasWords(title)),
    ...found.filter(({ title }) => !hasWords(title)),
  ].map(({ title: _title, ...hit }) => hit);
}

/** All that can be read in an answer, but no ids or addresses. */
function listTexts(content: unknown, key = ''): string[] {
  if (typeof content === 'string') return /(_id|^url|^type|^icon)$/.test(key) ? [] : [content];
  if (typeof content !== 'object' || !content) return [];
  return Object.entries(content).flatMap(([name, value]) => listTexts(value, name));
}
