/*
 * Runs the real cache configuration against Apollo's `InMemoryCache`, without a network: a test
 * writes made-up responses with `writeQuery` and checks what `readQuery` returns. So key fields,
 * merge functions and read functions are checked together, as a view would meet them. The first
 * half covers lists that grow page by page, where the cursor in `after` decides whether a page is
 * added, replaces the list or is dropped. The second half covers recipe fields that are computed
 * from other stored fields, and objects that lack their key.
 */
import { gql, InMemoryCache } from '@apollo/client';
import { beforeEach, expect, test } from 'vitest';
import { config } from '@/base/config';
import { GQL_CACHE_CONFIG } from './config';

let cache: InMemoryCache;
beforeEach(() => {
  // Lists and objects stay in a cache until they are replaced or evicted, so a shared one would
  // let the pages of one test change the result of the next.
  cache = new InMemoryCache(GQL_CACHE_CONFIG);
});

/**
 * `limit` and `order_by` are among the policy's `keyArgs`, but `after` isn't. Pages that differ
 * only in `after` therefore end up in the same stored list.
 */
const comments = gql`
  query ($limit: Int, $after: String, $order_by: String) {
    recipeComments(recipe_id: "r", limit: $limit, after: $after, order_by: $order_by) {
      after
      has_more
      comments {
        comment_id
        message
        displayType @client
      }
    }
  }
`;

type Comment = { comment_id?: string; message: string };

/**
 * A null cursor stands for the last page, so `has_more` follows from `after`. With `overwrite`,
 * Apollo hides the stored list from the merge function, and the new items replace it.
 */
const writeComments = (items: Comment[], variables: object, after: string | null, overwrite = false) =>
  cache.writeQuery({
    query: comments,
    variables,
    overwrite,
    data: {
      recipeComments: {
        after,
        has_more: after !== null,
        comments: items.map((item) => ({ __typename: 'Comment', ...item })),
      },
    },
  });

/**
 * Returns null if the cache can't answer the whole query. Otherwise the items are reduced to their
 * messages, so that a test can compare order and content in one line.
 */
const readComments = (variables: object) => {
  const { recipeComments = null } = cache.readQuery<Record<string, { comments: Comment[] }>>({
    query: comments,
    variables,
  }) ?? { recipeComments: null };
  return (
    recipeComments && { ...recipeComments, comments: recipeComments.comments.map(({ message }) => message) }
  );
};

test('a page is added to the stored list', () => {
  const a = { comment_id: 'a', message: 'A' };
  const b = { comment_id: 'b', message: 'B' };
  writeComments([a, b], { limit: 2 }, 'b');
  // Two stored items and three new ones give three, not five: "b" is in both and appears once with
  // its edited text, "c" is added, and the item without an id is left out.
  const page = [{ ...b, message: 'B edited' }, { comment_id: 'c', message: 'C' }, { message: 'no id' }];
  writeComments(page, { limit: 2, after: 'b' }, 'c');
  expect(readComments({ limit: 2 })).toEqual({
    after: 'c',
    has_more: true,
    comments: ['A', 'B edited', 'C'],
  });
  // Another `limit` means another list, and nothing has been written to that one.
  expect(readComments({ limit: 9 })).toBeNull();

  writeComments([b], { limit: 2 }, null, true);
  expect(readComments({ limit: 2 })).toEqual({ after: null, has_more: false, comments: ['B'] });
});

test('a late page of the old list is dropped after a reload', () => {
  const write = (ids: string, after: string | undefined, next: string) =>
    writeComments(
      [...ids].map((id) => ({ comment_id: id, message: id })),
      { limit: 2, after },
      next,
    );
  // Each letter becomes one comment. The reload stores "n" and "a" with the cursor "a", so the
  // page requested after "b" no longer continues the list. If it were added, "c" and "d" would
  // follow "a" although the items between them may be missing.
  write('ab', undefined, 'b');
  write('na', undefined, 'a');
  write('cd', 'b', 'd');
  expect(readComments({ limit: 2 })).toEqual({ after: 'a', has_more: true, comments: ['n', 'a'] });
});

test.each([undefined, 'a'])('a response without a list, after "%s", removes no stored items', (after) => {
  writeComments([{ comment_id: 'a', message: 'A' }], {}, 'a');
  const nothing = { after: null, has_more: false, comments: null };
  // Covers a result whose list is null as well as a result that is null itself. In both cases the
  // old cursor must survive too, or the next page couldn't be requested.
  for (const recipeComments of [nothing, null]) {
    cache.writeQuery({ query: comments, variables: { after }, data: { recipeComments } });
    expect(readComments({})).toEqual({ after: 'a', has_more: true, comments: ['A'] });
  }
});

test.each(['reactions_count-desc', 'created_at-asc', 'created_at-desc'])(
  'reopening a list by %s shows the current items without deleted ones',
  (order_by) => {
    const a = { comment_id: 'a', message: 'A' };
    const b = { comment_id: 'b', message: 'B' };
    writeComments([a, { comment_id: 'd', message: 'deleted' }, b], { order_by }, 'b');
    // A first page without `after` replaces the stored one, so "d" disappears and the order is
    // that of the latest response, whatever the sorting.
    writeComments([{ comment_id: 'n', message: 'new' }, b, a], { order_by }, 'a');
    expect(readComments({ order_by })?.comments).toEqual(['new', 'B', 'A']);
  },
);

const activities = gql`
  query ($after: String) {
    socialActivities(user_id: "u", after: $after) {
      after
      total
      social_activities {
        created_at
        activity {
          ... on Comment {
            comment_id
          }
        }
      }
    }
  }
`;

/**
 * A time serves both as the date and as the comment's id, so each time creates a separate Comment
 * object in the cache.
 */
const writeActivities = (
  times: string[],
  { cursor = null, after }: { cursor?: string | null; after?: string },
) =>
  cache.writeQuery({
    query: activities,
    variables: { after },
    data: {
      socialActivities: {
        after: cursor,
        total: times.length,
        social_activities: times.map((time) => ({
          created_at: `2030-01-01T${time}:00Z`,
          activity: { __typename: 'Comment', comment_id: time },
        })),
      },
    },
  });

/**
 * Cuts the time out of the date: characters 11 to 15 of "2030-01-01T09:30:00Z" are "09:30".
 * Returns undefined if no list is stored, which differs from an empty list.
 */
const readTimes = () =>
  cache
    .readQuery<Record<string, { social_activities: { created_at: string }[] }>>({ query: activities })
    ?.socialActivities?.social_activities.map(({ created_at }) => created_at.slice(11, 16));

test.each([
  ['the next page is added', ['09:00'], '2', ['10:00', '09:30', '09:00']],
  ['a page that continues an outdated list is dropped', ['08:00'], '4', ['10:00', '09:30']],
  [
    'the newest page replaces the list, even if the newest activity is missing',
    ['09:30', '09:00'],
    undefined,
    ['09:30', '09:00'],
  ],
  ['the list is empty once all activities are undone', [], undefined, []],
])('social activities: %s', (_case, page, after, expected) => {
  // The stored list ends at the cursor "2". Only a page requested after "2" continues it, one
  // after "4" doesn't, and one without `after` starts the list anew.
  writeActivities(['10:00', '09:30'], { cursor: '2' });
  writeActivities(page, { after });
  expect(readTimes()).toEqual(expected);
});

test('an empty list of activities counts as a complete result, and deleting a comment removes its activity', () => {
  writeActivities([], {});
  expect(readTimes()).toEqual([]);
  writeActivities(['10:00', '09:30'], {});
  // The entry itself remains stored, but its reference to the comment now leads nowhere. Unless
  // the entry is left out, the whole query would count as incomplete.
  cache.evict({ id: cache.identify({ __typename: 'Comment', comment_id: '10:00' }) });
  expect(readTimes()).toEqual(['09:30']);
});

const recipe = gql`
  query ($sourceResolution: Int) {
    recipe(recipe_id: "r") {
      recipe_id
      coverPhotoSource @client {
        uri
      }
      coverVideoSource @client {
        uri
      }
      deviceName @client
    }
  }
`;

/**
 * Writes the recipe through another query field. `recipe(recipe_id: "r")` is never written itself,
 * so it can only find the object by its id.
 */
const stored = gql`
  {
    anyRecipe {
      recipe_id
      cover_photo
      cover_video
      device_used
    }
  }
`;

const media = config.ASSET_ENDPOINT;

// Addresses below the asset endpoint get a size folder and keep their query, blank or missing ones
// become an empty text, and other names pass unchanged. An appliance model without a known name
// gives an empty text, but a missing model gives null.
test.each([
  [
    { cover_photo: `${media}/A.JPG?v=1`, cover_video: `${media}/a.mp4`, device_used: 'TP21-6-WIFI' },
    { photo: `${media}/512/A.JPG?v=1`, video: `${media}/720/a.mp4`, deviceName: 'Torvel Cooker' },
  ],
  [
    { cover_photo: '  ', cover_video: null, device_used: 'TV99' },
    { photo: '', video: '', deviceName: '' },
  ],
  [
    { cover_photo: 'ico_a.png', cover_video: null, device_used: null },
    { photo: 'ico_a.png', video: '', deviceName: null },
  ],
])('a stored recipe provides media sources and the name of its appliance: %o', (fields, expected) => {
  expect(cache.readQuery({ query: recipe })).toBeNull();
  const data = { anyRecipe: { __typename: 'Recipe', recipe_id: 'r', ...fields } };
  cache.writeQuery({ query: stored, data });
  expect(cache.readQuery({ query: recipe })).toMatchObject({
    recipe: {
      coverPhotoSource: { uri: expected.photo },
      coverVideoSource: { uri: expected.video },
      deviceName: expected.deviceName,
    },
  });
});

test('a long address doesn’t keep the app busy, because any user can send one', () => {
  // 9000 repetitions of 13 characters make 117,000 characters with a possible start of an address
  // in each repetition. A search pattern that backtracks from every start would take very long
  // here.
  const cover_photo = `${'http://a.png?'.repeat(9000)}\nx`;
  const fields = { cover_photo, cover_video: null, device_used: null };
  cache.writeQuery({
    query: stored,
    data: { anyRecipe: { __typename: 'Recipe', recipe_id: 'r', ...fields } },
  });
  expect(cache.readQuery({ query: recipe })).toMatchObject({
    recipe: { coverPhotoSource: { uri: cover_photo } },
  });
});

// Apollo throws if a field listed in `keyFields` is missing from the written object. Here the
// recipe must instead be stored under `ROOT_QUERY`, where other queries can't find it by id.
test('an object without its key is stored inside its parent', () => {
  const data = {
    anyRecipe: { __typename: 'Recipe', cover_photo: null, cover_video: null, device_used: null },
  };
  cache.writeQuery({ query: gql`{ anyRecipe { cover_photo cover_video device_used } }`, data });
  expect(cache.extract()).toMatchObject({ ROOT_QUERY: { anyRecipe: { cover_photo: null } } });
});
