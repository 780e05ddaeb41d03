import type { SocialActivity } from '@/cloud/graphql/documents/profileTypes';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import { isDeleted } from '@/comments/data/isDeleted';
import { SCREENS, type ScreenName } from '@/navigation/screens';

export type Activity = NonNullable<NoNull<SocialActivity['activity']>>;
export type ActivityOf<Type extends Activity['__typename']> = Extract<Activity, { __typename: Type }>;

interface Place {
  comment_id?: string;
  parent_id?: string;
}

interface Target {
  name: ScreenName;
  params: Record<string, unknown>;
}

/**
 * Returns the parameters that open a comment's thread. A reply belongs to the thread of the comment that it answers.
 * Any other comment starts its own thread.
 */
function findThread({ comment_id: commentId, parent_id: parentCommentId }: Place, recipeId?: string) {
  if (parentCommentId && commentId) return { parentCommentId, commentId };
  return commentId && recipeId ? { parentCommentId: commentId, highlightParentComment: true } : undefined;
}

/** Returns the page that a press on an activity opens, or 'gone' if the comment and its thread no longer exist. */
export function findActivityTarget(activity: Activity | undefined): Target | 'gone' | undefined {
  if (activity?.__typename === 'Rating') {
    const { recipe_id: recipeId, name = '' } = activity.recipe ?? {};
    const analytics = { screen_content_id: recipeId, screen_content: name };
    return recipeId ? { name: SCREENS.RECIPE_OVERVIEW, params: { recipeId, analytics } } : undefined;
  }
  const isLike = activity?.__typename === 'CommentReaction';
  const comment = isLike ? activity.comment : activity;
  if (!comment) return undefined;
  if (isLike && activity.comment && isDeleted(activity.comment) && !comment.parent_id) return 'gone';
  const params = findThread(comment, comment.recipe?.recipe_id);
  return params && { name: SCREENS.REPLIES, params };
}
