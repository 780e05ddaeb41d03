import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { categories } from '../content/deviceCatalogue.ts';
import { type Problem, problems, type Question, questions, videos } from '../content/help.ts';
import { Refusal } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import { appliancesOf, categoryIds } from './appliances.ts';

/** Stands for what belongs to no appliance. */
const NO_CATEGORY = 'NULL';

const numbers = { cooker: '2', thermometer: '3', oven: '4' };

/** The app names a category by its own number or by the devices service's id. */
const isOf = ({ category }: { category?: keyof typeof numbers }, ids: string[]) =>
  category
    ? ids.includes(categoryIds[category]) || ids.includes(numbers[category])
    : ids.includes(NO_CATEGORY);

const inCategory = <Entry extends Question | Problem>(entries: Entry[], categoryId: string | undefined) =>
  categoryId === undefined ? entries : entries.filter((entry) => isOf(entry, [categoryId]));

const showQuestion = (cloud: Cloud, { faq_id, question, answer, picture }: Question) => ({
  faq_id,
  question,
  answer,
  ...(picture && { asset: { type: 'image', url: `${cloud.url}/media/${picture}.jpg` } }),
});

function showSteps({ faq_id, steps }: Question) {
  if (steps.length === 0) return [];
  const shown = steps.map((description, index) => ({ step_id: `${faq_id}-${index + 1}`, description }));
  return [{ instruction_id: `${faq_id}-steps`, horizontal: false, steps: shown }];
}

const showSolutions = ({ troubleshooting_id, solutions }: Problem) =>
  solutions.map((solution, index) => ({ solution_id: `${troubleshooting_id}-${index + 1}`, ...solution }));

function search(cloud: Cloud, text: string, indices: string[], categoryIdList: string[] | undefined) {
  const isFound = (entry: Question | Problem, title: string) =>
    title.toLowerCase().includes(text.toLowerCase()) &&
    (!categoryIdList?.length || isOf(entry, categoryIdList));
  const faq = questions
    .filter((entry) => indices.includes('faq') && isFound(entry, `${entry.question} ${entry.answer}`))
    .map((entry) => ({
      category: entry.category,
      hit: {
        _id: entry.faq_id,
        _index: 'faq-1',
        _source: {
          ...showQuestion(cloud, entry),
          section: { title: 'Questions' },
          instructions: showSteps(entry),
        },
      },
    }));
  const troubleshooting = problems
    .filter((entry) => indices.includes('troubleshooting') && isFound(entry, entry.title))
    .map((entry) => ({
      category: entry.category,
      hit: {
        _id: entry.troubleshooting_id,
        _index: 'troubleshooting-1',
        _source: {
          troubleshooting_id: entry.troubleshooting_id,
          title: entry.title,
          section: { title: 'Problems' },
          solutions: showSolutions(entry),
        },
      },
    }));
  return [...faq, ...troubleshooting];
}

export const help = [
  route({
    method: 'GET',
    path: '/sections-about',
    auth: 'bearer',
    handle: (_request, cloud) => [
      {
        title: 'Getting started',
        videos: videos.map((video) => ({
          ...video,
          photo: `${cloud.url}/media/${video.about_video_id}.jpg`,
          video: `${cloud.url}/media/placeholder.mp4`,
        })),
      },
    ],
  }),
  route({
    method: 'GET',
    path: '/sections-faq',
    auth: 'bearer',
    query: { device_category_id: 'text?' },
    handle({ query }, cloud) {
      const found = inCategory(questions, query.device_category_id);
      return [{ title: 'Questions', faq: found.map((question) => showQuestion(cloud, question)) }];
    },
  }),
  route({
    method: 'GET',
    path: '/faq',
    auth: 'bearer',
    handle: (_request, cloud) => questions.map((question) => showQuestion(cloud, question)),
  }),
  route({
    method: 'GET',
    path: '/faq/{faq_id}/instructions-steps',
    auth: 'bearer',
    handle: ({ params }) => questions.filter(({ faq_id }) => faq_id === params.faq_id).flatMap(showSteps),
  }),
  route({
    method: 'GET',
    path: '/sections-troubleshooting',
    auth: 'bearer',
    query: { device_category_id: 'text?' },
    handle: ({ query }) => [
      {
        title: 'Problems',
        troubleshooting: inCategory(problems, query.device_category_id).map(
          ({ troubleshooting_id, title }) => ({
            troubleshooting_id,
            title,
          }),
        ),
      },
    ],
  }),
  route({
    method: 'GET',
    path: '/troubleshooting/{troubleshooting_id}/solutions',
    auth: 'bearer',
    handle: ({ params }) =>
      problems
        .filter(({ troubleshooting_id }) => troubleshooting_id === params.troubleshooting_id)
        .flatMap(showSolutions),
  }),
  route({
    method: 'GET',
    path: '/search',
    auth: 'bearer',
    query: {
      query: 'text',
      indices: 'text',
      device_category_id: 'text?',
      group_by_device_category: 'boolean?',
      size: 'number?',
    },
    handle({ query: { query, indices, device_category_id, size = 20 } }, cloud) {
      const wanted = device_category_id?.split(',').filter(Boolean);
      const found = search(cloud, query, indices.split(','), wanted).slice(0, size);
      const groups = [
        ...Object.entries(categoryIds).map(([category, id]) => ({
          category,
          device_category_id: id,
          name: categories.find(({ category_id }) => category_id === id)?.name,
        })),
        { category: undefined, device_category_id: NO_CATEGORY, name: 'General' },
      ];
      return groups.map(({ category, ...group }) => ({
        ...group,
        hits: found.filter((entry) => entry.category === category).map(({ hit }) => hit),
      }));
    },
  }),
  route({
    method: 'GET',
    path: '/support-devices',
    auth: 'bearer',
    handle: ({ caller: { account } }, cloud) =>
      appliancesOf(cloud)
        .all()
        .filter(({ owner }) => owner === account.id)
        .map(({ name, model_number }) => ({
          Name: name ?? model_number,
          Contact__r: { Name: account.displayName ?? account.email },
        })),
  }),
  route({
    method: 'POST',
    path: '/support-cases',
    auth: 'bearer',
    body: {
      reason: ['HardwareIssues', 'Connectivity', 'Culinary', 'Other'],
      description: 'text',
      phone: 'text?',
      device_name: 'text?',
      orgid: 'text',
      origin: 'text',
      region: 'text?',
    },
    handle({ body, caller }, cloud) {
      if (!body.description.trim()) throw new Refusal(400, 'BadRequest', 'The case has no description');
      const case_id = randomUUID();
      cloud.store.records('support cases').put(case_id, { ...body, case_id, user_id: caller.account.id });
      return { case_id };
    },
  }),
];
