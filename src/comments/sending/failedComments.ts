import { cache } from '@/cloud/graphql/client';
import { GetFailedCommentsDocument } from '@/cloud/graphql/documents/comments';
import type { Comment, CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';

type Written = Pick<Comment, 'comment_id' | 'parent_id' | 'recipe_id'>;

/** Whether sending the comment has failed, so that the user can send it again. */
export const isFailedComment = ({ __typename }: Pick<Comment, '__typename'>): boolean =>
  __typename === 'FailedComment';

const placeOf = ({ parent_id, recipe_id }: Written) => ({
  query: GetFailedCommentsDocument,
  variables: { id: parent_id ?? recipe_id },
});

export const isStoredAsFailed = (comment: Written): boolean =>
  (cache.readQuery(placeOf(comment))?.failedComments ?? []).some(
    ({ comment_id }) => comment_id === comment.comment_id,
  );

/**
 * Adds a comment that couldn't be sent to the failed comments of its recipe. A failed reply is stored with the comment
 * that it replies to.
 */
export function storeFailedComment(comment: CommentWithPhotoSubmission): void {
  // Leave out the parent comment. Writing it to the cache would change its number of replies.
  const failed = { ...comment, __typename: 'FailedComment', parent_comment: null } as const;
  cache.updateQuery(placeOf(comment), (data) => {
    const others = (data?.failedComments ?? []).filter(({ comment_id }) => comment_id !== comment.comment_id);
    return { failedComments: [...others, failed] };
  });
}

export function removeFailedComment(comment: Written): void {
  cache.updateQuery(placeOf(comment), (data) => {
    const failed = data?.failedComments ?? [];
    const others = failed.filter(({ comment_id }) => comment_id !== comment.comment_id);
    // Return undefined if the list doesn't change, so that nothing is written. This may run in an optimistic update,
    // whose copy of the list would hide comments that fail before the update ends.
    return others.length < failed.length ? { failedComments: others } : undefined;
  });
}
