/*
 * Tests the comment data helpers against the app's own Apollo cache object, without any request to
 * the service. The first two tables check plain functions: which queries are refetched and which
 * comments a recipe's page shows. The remaining tests write a page of comments to the cache, call
 * a helper and read the page back. They share that one cache, so it is emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { cache } from '@/cloud/graphql/client';
import { GetRecipeCommentsDocument } from '@/cloud/graphql/documents/comments';
import type {
  Comment,
  CommentWithPhotoSubmission,
  RecipeCommentsVariables,
} from '@/cloud/graphql/documents/commentTypes';
import { evictDeletedComment, prependRecipeCommentsQuery } from './lists';
import { createOptimisticComment } from './optimistic';
import { getOverviewComments } from './overview';
import { getCommentRefetchQueries } from './refetch';

beforeEach(() => cache.reset());

const thread = 'GetCommentWithReplies';
const overview = 'GetRecipeOverviewComments';

/**
 * An empty type filter counts as no filter, because `getCommentRefetchQueries` checks its length.
 * The third row below therefore still refetches the overview.
 */
const all: string[] = [];

// Only the third row has a list that is unfiltered and not sorted by popularity. Without a list,
// as in the second row, the overview is left alone too.
test.each([
  ['REPLY', { order_by: 'created_at-desc' }, [thread]],
  ['COMMENT', undefined, [thread]],
  ['COMMENT', { order_by: 'created_at-desc', comment_type_id: all, has_media: null }, [overview, thread]],
  ['COMMENT', { order_by: 'reactions_count-desc' }, [thread]],
  ['COMMENT', { order_by: 'created_at-desc', has_media: true }, [thread]],
  ['COMMENT', { order_by: 'created_at-desc', comment_type_id: ['tip'] }, [thread]],
] as const)('a %s sent from the list %o refetches %o', (displayType, list, queries) => {
  expect(getCommentRefetchQueries(displayType, list as Partial<RecipeCommentsVariables>)).toEqual(queries);
});

const live = { deleted_at: null, status: 'VIEWABLE' } as const;
const deleted = { ...live, deleted_at: '2030-01-01T10:00:00Z' };
const blocked = { ...live, status: 'BLOCKED' } as const;

// Two places are filled, visible comments first. In the first case B and C take both, so A and D
// are dropped. In the second only B is visible, so A follows it, although A comes first in the
// input.
test.each([
  [
    [
      { id: 'A', ...deleted },
      { id: 'B', ...live },
      { id: 'C', ...live },
      { id: 'D', ...blocked },
    ],
    'BC',
  ],
  [
    [
      { id: 'A', ...deleted },
      { id: 'B', ...live },
    ],
    'BA',
  ],
  [undefined, ''],
])('of the comments %o, a recipe’s page shows %s', (comments, shown) => {
  expect(
    getOverviewComments(comments)
      .map(({ id }) => id)
      .join(''),
  ).toBe(shown);
});

/**
 * The explicit null replaces the placeholder's reaction, which is a like.
 */
const comment = (comment_id: string, known: Partial<Comment> = {}) =>
  createOptimisticComment({ comment_id, recipe_id: 'r', viewer_reaction: null, ...known });

// `expected` lists the IDs after B was put before A. A comment without a type passes every filter.
// In the last row `known` replaces the ID B with A, so the list already contains it and stays as
// it is.
test.each([
  ['without a type, to a list of tips', ['tip'], {}, 'BA'],
  ['a tip, to a list of all types', [], { comment_type_id: 'tip' }, 'BA'],
  ['a question, to a list of tips', ['tip'], { comment_type_id: 'question' }, 'A'],
  ['a comment that is already in the list', [], { comment_id: 'A' }, 'A'],
])('adding a new comment to a list: %s', (_case, comment_type_id, known, expected) => {
  const queryVariables = { recipe_id: 'r', order_by: 'created_at-asc', comment_type_id, limit: 10 };
  const list = { query: GetRecipeCommentsDocument, variables: queryVariables };
  // The list isn't cached yet, so the helper must not create a page that holds just the new
  // comment.
  prependRecipeCommentsQuery({ queryVariables, comment: comment('B') });
  expect(cache.readQuery(list)).toBeNull();

  const comments = [comment('A') as CommentWithPhotoSubmission];
  const stored = { __typename: 'CommentsConnection', after: null, has_more: false, total: 1, comments };
  cache.writeQuery({ ...list, data: { recipeComments: stored } });
  prependRecipeCommentsQuery({ queryVariables, comment: comment('B', known) });
  const page = cache.readQuery(list)?.recipeComments;
  expect(page?.comments?.map(({ comment_id }) => comment_id).join('')).toBe(expected);
  // The total starts at 1 and may only grow if the comment was really added.
  expect(page?.total).toBe(expected.length);
});

test('a deleted comment is removed from lists and totals only once, even if reported repeatedly', () => {
  const list = { query: GetRecipeCommentsDocument, variables: { recipe_id: 'r', limit: 10 } };
  const comments = ['A', 'B'].map((id) => comment(id) as CommentWithPhotoSubmission);
  const stored = { __typename: 'CommentsConnection', after: null, has_more: true, total: 12, comments };
  cache.writeQuery({ ...list, data: { recipeComments: stored } });
  const count = (optimistic: boolean) => cache.readQuery(list, optimistic)?.recipeComments?.total;
  const deleted = comment('A', { deleted_at: '2030-01-01T10:00:00Z' });

  // A deleted comment with replies stays, so the total is still 12 for the next steps.
  expect(evictDeletedComment({ ...deleted, replies_count: 3 })).toBe(false);
  // The optimistic layer lowers the total to 11 only for optimistic reads. Removing the layer
  // brings back 12, because the stored page was never changed.
  cache.recordOptimisticTransaction(() => evictDeletedComment(deleted), 'deletion');
  expect([count(true), count(false)]).toEqual([11, 12]);
  cache.removeOptimistic('deletion');
  expect(count(true)).toBe(12);

  evictDeletedComment(deleted);
  // The second call finds no reference to A in the list and leaves the total at 11 instead of
  // lowering it to 10.
  evictDeletedComment(deleted);
  const page = cache.readQuery(list)?.recipeComments;
  expect(page?.comments?.map(({ comment_id }) => comment_id)).toEqual(['B']);
  expect(page?.total).toBe(11);
});
