/*
 * Builds the home feed from sample content and serves it in pages, along with queries for its
 * greeting, its stories and single recipes. Every feed query composes the whole feed again from
 * the cloud's settings and a timestamp, then cuts out a page or picks one component. Fields that
 * need more work are functions, which GraphQL calls only when a query selects them.
 */
import type { Cloud } from '../cloud.ts';
import { homeFeed as components, componentTypes, greetings, stories } from '../content/homeFeed.ts';
import { recipes as recipeDocuments } from '../content/recipes.ts';
import { expandMediaPaths } from '../frame/media.ts';
import { recipeOf } from './recipes.ts';
import { pageOf, type SchemaPart, throwGraphqlError } from './schemaPart.ts';

const PAGE_SIZE = 6;

/** The hour in the user's time zone. Apps send their local time as if it were UTC. */
function hourOf(timestamp: string): number {
  // Date would also accept looser texts, so the format is checked first: date, time with seconds,
  // and a zone. An offset is converted, so 18:00:00+02:00 counts as hour 16.
  const isTime = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?(Z|[+-]\d\d:\d\d)$/.test(timestamp);
  return isTime
    ? new Date(timestamp).getUTCHours()
    : throwGraphqlError("Variable 'timestamp' has an invalid value.");
}

function createGreeting(cloud: Cloud, timestamp: string) {
  const hour = hourOf(timestamp);
  // The greetings must be sorted by their first hour, because the last one that has begun wins. If
  // they began at 5 and 12, hour 14 would get the second.
  const found = greetings.findLast(({ from }) => hour >= from);
  return { ...found, image: `${cloud.url}/media/greeting-${found?.name}-{theme}.png` };
}

/**
 * The first hour is included and the last is not: from 6 to 11 matches 10 but not 11. Without a
 * first hour, a story never matches, as hours end at 23. listStories puts such stories in its
 * second pass, so each story is listed exactly once.
 */
const isHourOf = ({ from = 24, to = 24 }: (typeof stories)[number], hour: number) =>
  hour >= from && hour < to;

/** The stories, starting with those for the current hour. */
const listStories = (cloud: Cloud, timestamp: string) =>
  [true, false].flatMap((isNow) =>
    stories
      .filter((story) => isHourOf(story, hourOf(timestamp)) === isNow)
      .map((story) => ({
        ...story,
        image: `${cloud.url}/media/${story.recipes[0]}.jpg`,
        recommendation_id: `for-you-${story.story_id}`,
        recipes: story.recipes.map((id) => recipeOf(cloud, id)),
      })),
  );

/**
 * The feed at the user's local time. If it has to be longer than the sample's, everything after the stories is
 * repeated.
 */
function composeFeed(cloud: Cloud, timestamp: string) {
  // The sample must begin with the greeting and the stories, since these two are taken by position
  // and never repeated.
  const [greeting, storyRow, ...rest] = components;
  // Zero or no setting means the sample's own length.
  const length = cloud.feedComponents || components.length;
  // This makes more entries than needed, and the slice below cuts them off. With 8 sample
  // components and a length of 10, the feed is the greeting, the stories, the 6 others and then
  // the first 2 of those again.
  const repeated = Array.from({ length }, (_, index) => rest[index % rest.length]);
  return [greeting, storyRow, ...repeated]
    .filter((component) => component !== undefined)
    .slice(0, length)
    .map((component, index) => ({
      ...expandMediaPaths(cloud.url, component),
      order: index + 1,
      // The greeting uses the timestamp of its own field, while the stories below use the one of
      // the feed.
      greeting: (args: { timestamp: string }) => createGreeting(cloud, args.timestamp),
      stories: () => listStories(cloud, timestamp),
      recipe: () => component.recipe && recipeOf(cloud, component.recipe),
      trending: () => component.trending?.map((id) => recipeOf(cloud, id)),
    }));
}

const localTime = (cloud: Cloud) => new Date(cloud.now()).toISOString();

/**
 * Gives the first component of a kind, or undefined if the feed was cut too short to have one,
 * which GraphQL answers with null.
 */
const find = (cloud: Cloud, kind: string, timestamp: string) =>
  composeFeed(cloud, timestamp).find(({ __typename }) => __typename === kind);

export const homeFeed: SchemaPart = {
  types: `
    scalar AWSDateTime
    ${componentTypes}
    type HomeFeed { after: String has_more: Boolean! total: Int! data: [HomeFeedComponent] }
    type Recipes { recipes: [Recipe] }

    extend type Recipe { cover_trailer: String difficulty_level: String tags: [Tag] }
    extend type Query {
      homeFeed(after: String, timestamp: AWSDateTime!): HomeFeed
      greeting(timestamp: AWSDateTime!): GreetingComponent
      stories(timestamp: AWSDateTime!): StoryComponent
      storiesComponent(order: Int!): StoryComponent
      recipes(ids: [ID]): Recipes
    }`,
  fields: {
    homeFeed({ after, timestamp }, { cloud }) {
      const { items, ...page } = pageOf(composeFeed(cloud, timestamp), { after, limit: PAGE_SIZE });
      return { ...page, data: items };
    },
    greeting: ({ timestamp }, { cloud }) => find(cloud, 'GreetingComponent', timestamp),
    stories: ({ timestamp }, { cloud }) => find(cloud, 'StoryComponent', timestamp),
    storiesComponent({ order }, { cloud }) {
      // Positions count from 1, like the order field. This query has no timestamp, so the
      // simulator's clock is used.
      const component = composeFeed(cloud, localTime(cloud))[order - 1];
      return component?.__typename === 'StoryComponent'
        ? component
        : throwGraphqlError('There are no stories at this position');
    },
    // Without ids, all recipes are returned. Otherwise they come in the order of the content, not
    // of the ids; repeated ids give one recipe and unknown ones are left out.
    recipes: ({ ids }, { cloud }) => ({
      recipes: recipeDocuments
        .filter(({ recipe_id }) => !ids || ids.includes(recipe_id))
        .map(({ recipe_id }) => recipeOf(cloud, recipe_id)),
    }),
  },
};
