import { cache } from '@/cloud/graphql/client';
import { GetFailedCommentsDocument } from '@/cloud/graphql/documents/comments';
import type { Comment, CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';

type Written = Pick<Comment, 'comment_id' | 'parent_id' | 'recipe_id'>;

/** Whether it waits for the person to send it again. */
export const isFailedComment = ({ __typename }: Pick<Comment, '__typename'>): boolean =>
  __typename === 'FailedComment';

function changeFailed(
  { comment_id, parent_id, recipe_id }: Written,
  change: (others: CommentWithPhotoSubmission[]) => CommentWithPhotoSubmission[],
): void {
  const place = { query: GetFailedCommentsDocument, variables: { id: parent_id ?? recipe_id } };
  cache.updateQuery(place, (data) => {
    const failed = data?.failedComments ?? [];
    return { failedComments: change(failed.filter((comment) => comment.comment_id !== comment_id)) };
  });
}

/** Keeps what could not be sent, below its recipe or the comment that it answers. */
export function keepFailedComment(comment: CommentWithPhotoSubmission): void {
  // The parent's count isn't this comment's to change.
  const failed = { ...comment, __typename: 'FailedComment', parent_comment: null } as const;
  changeFailed(comment, (others) => [...others, failed]);
}

export const forgetFailedComment = (comment: Written): void => changeFailed(comment, (others) => others);
