import { cache } from '@/cloud/graphql/client';
import { GetFailedCommentsDocument } from '@/cloud/graphql/documents/comments';
import type { Comment, CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';

type Written = Pick<Comment, 'comment_id' | 'parent_id' | 'recipe_id'>;

/** Whether it waits for the person to send it again. */
export const isFailedComment = ({ __typename }: Pick<Comment, '__typename'>): boolean =>
  __typename === 'FailedComment';

const placeOf = ({ parent_id, recipe_id }: Written) => ({
  query: GetFailedCommentsDocument,
  variables: { id: parent_id ?? recipe_id },
});

export const isKnownAsFailed = (comment: Written): boolean =>
  (cache.readQuery(placeOf(comment))?.failedComments ?? []).some(
    ({ comment_id }) => comment_id === comment.comment_id,
  );

/** Keeps what could not be sent, below its recipe or the comment that it answers. */
export function keepFailedComment(comment: CommentWithPhotoSubmission): void {
  // The parent's count isn't this comment's to change.
  const failed = { ...comment, __typename: 'FailedComment', parent_comment: null } as const;
  cache.updateQuery(placeOf(comment), (data) => {
    const others = (data?.failedComments ?? []).filter(({ comment_id }) => comment_id !== comment.comment_id);
    return { failedComments: [...others, failed] };
  });
}

export function forgetFailedComment(comment: Written): void {
  cache.updateQuery(placeOf(comment), (data) => {
    const failed = data?.failedComments ?? [];
    const others = failed.filter(({ comment_id }) => comment_id !== comment.comment_id);
    // What is written while a comment is on its way hides those that fail meanwhile.
    return others.length < failed.length ? { failedComments: others } : undefined;
  });
}
