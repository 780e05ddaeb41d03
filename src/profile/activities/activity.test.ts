import { expect, test } from 'vitest';
import { type Activity, type ActivityOf, findActivityTarget } from './activity';

const recipe = { recipe_id: 'stew', name: 'Stew' };
const comment = { __typename: 'Comment', comment_id: 'c', message: 'Good', recipe } as const;
const like = (liked: Partial<ActivityOf<'CommentReaction'>['comment']>) =>
  ({
    __typename: 'CommentReaction',
    comment_reaction_id: 'r',
    type: 'LIKE',
    comment: { comment_id: 'c', recipe, ...liked },
  }) as const;
const ownThread = { name: 'Replies', params: { parentCommentId: 'c', highlightParentComment: true } };
const parentThread = { name: 'Replies', params: { parentCommentId: 'p', commentId: 'c' } };

test.each([
  ['a comment', comment, ownThread],
  ['a reply', { ...comment, parent_id: 'p' }, parentThread],
  ['a liked comment', like({}), ownThread],
  ['a liked comment that was deleted', like({ deleted_at: '2030-01-01' }), 'gone'],
  ['a liked comment that was blocked', like({ status: 'BLOCKED' }), 'gone'],
  ['a liked reply that was deleted', like({ deleted_at: '2030-01-01', parent_id: 'p' }), parentThread],
  [
    'a rating',
    { __typename: 'Rating', rating: 4, recipe } as const,
    {
      name: 'RecipeOverview',
      params: { recipeId: 'stew', analytics: { screen_content_id: 'stew', screen_content: 'Stew' } },
    },
  ],
  ['a rating of a recipe that no longer exists', { __typename: 'Rating', rating: 4 } as const, undefined],
  ['nothing', undefined, undefined],
])('a press on %s has the right target', (_case, activity, target) => {
  expect(findActivityTarget(activity as Activity | undefined)).toEqual(target);
});
