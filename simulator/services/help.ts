/*
 * Answers the app's help and support requests. The help texts come from fixed lists, and each
 * handler that returns them builds serializers for the reader's language, so an entry has the same
 * id and wording in a section and in a search hit. The support routes work on the caller's own
 * data instead: one lists the appliances of the account, the other stores a case in the cloud's
 * store.
 */
import { randomUUID } from 'node:crypto';
import { categories } from '../content/deviceCatalogue.ts';
import { problems } from '../content/help/problems.ts';
import { questions } from '../content/help/questions.ts';
import { videos } from '../content/help/videos.ts';
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import { appliancesOf } from './appliances.ts';
import { filterByCategory, getHelpSerializers, NO_CATEGORY, search, sectionTitles } from './helpTexts.ts';
import { getOrCreateUserRecord } from './userRecords.ts';

export const help = [
  route({
    method: 'GET',
    path: '/sections-about',
    auth: 'bearer',
    handle({ isFrench }, cloud) {
      const { translate: say, video } = getHelpSerializers(cloud, isFrench);
      return [{ title: say(sectionTitles.about), videos: videos.map(video) }];
    },
  }),
  route({
    method: 'GET',
    path: '/sections-faq',
    auth: 'bearer',
    query: { device_category_id: 'text?' },
    // With a category given, general questions are left out here, whereas the troubleshooting
    // section below adds the general problems.
    handle({ query, isFrench }, cloud) {
      const { translate: say, question } = getHelpSerializers(cloud, isFrench);
      const faq = filterByCategory(questions, query.device_category_id).map(question);
      return [{ title: say(sectionTitles.faq), faq }];
    },
  }),
  route({
    method: 'GET',
    path: '/faq',
    auth: 'bearer',
    handle: ({ isFrench }, cloud) => questions.map(getHelpSerializers(cloud, isFrench).question),
  }),
  route({
    method: 'GET',
    path: '/faq/{faq_id}/instructions-steps',
    auth: 'bearer',
    // An unknown id gives an empty list rather than an error, as no entry passes the filter.
    handle: ({ params, isFrench }, cloud) =>
      questions
        .filter(({ faq_id }) => faq_id === params.faq_id)
        .flatMap(getHelpSerializers(cloud, isFrench).instructions),
  }),
  route({
    method: 'GET',
    path: '/sections-troubleshooting',
    auth: 'bearer',
    query: { device_category_id: 'text?' },
    handle({ query, isFrench }, cloud) {
      const { translate: say, problem } = getHelpSerializers(cloud, isFrench);
      // Include the general problems in each appliance's list, because the app has no list for them alone.
      const troubleshooting = filterByCategory(problems, query.device_category_id, NO_CATEGORY).map(problem);
      return [{ title: say(sectionTitles.troubleshooting), troubleshooting }];
    },
  }),
  route({
    method: 'GET',
    path: '/troubleshooting/{troubleshooting_id}/solutions',
    auth: 'bearer',
    handle: ({ params, isFrench }, cloud) =>
      problems
        .filter(({ troubleshooting_id }) => troubleshooting_id === params.troubleshooting_id)
        .flatMap(getHelpSerializers(cloud, isFrench).solutions),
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
    // `size` limits the hits of each group, not of the whole answer: with a size of 5 and two
    // groups, up to 10 hits are returned.
    handle({ query: { query, indices, device_category_id, size = 20 }, isFrench }, cloud) {
      const serializers = getHelpSerializers(cloud, isFrench);
      // Dropping empty parts turns "" or "," into an empty list, which the filter below treats
      // like a missing parameter, so all groups are searched.
      const categoryIds = device_category_id?.split(',').filter(Boolean);
      // The general entries form a group of their own after the categories. Groups without hits
      // stay in the answer with an empty list.
      const groups = [
        ...categories.map(({ category_id, name }) => ({ device_category_id: category_id, name })),
        { device_category_id: NO_CATEGORY, name: serializers.translate(['General', 'Général']) },
      ];
      return groups
        .filter((group) => !categoryIds?.length || categoryIds.includes(group.device_category_id))
        .map((group) => ({
          ...group,
          hits: search(serializers, query, indices.split(','), group.device_category_id).slice(0, size),
        }));
    },
  }),
  route({
    method: 'GET',
    path: '/support-devices',
    auth: 'bearer',
    // A missing first or last name is dropped before joining, so no stray space remains, and the
    // email is used if both are missing. The model number replaces only a null or undefined
    // appliance name, not an empty one.
    handle({ caller: { account } }, cloud) {
      const { first_name, last_name, email } = getOrCreateUserRecord(cloud, account);
      const contact = { Name: [first_name, last_name].filter(Boolean).join(' ') || email };
      return appliancesOf(cloud)
        .all()
        .filter(({ owner }) => owner === account.id)
        .map(({ name, model_number }) => ({ Name: name ?? model_number, Contact__r: contact }));
    },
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
    // A description of spaces alone is refused too, but an accepted one is stored untrimmed. The
    // user id comes from the caller's account and is written after the body's fields, so the body
    // can't set it.
    handle({ body, caller }, cloud) {
      if (!body.description.trim()) throw new HttpError(400, 'BadRequest', 'The request has no description');
      const case_id = randomUUID();
      cloud.store.records('support cases').put(case_id, { ...body, case_id, user_id: caller.account.id });
      return { case_id };
    },
  }),
];
