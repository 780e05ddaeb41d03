import { graphqlClient } from '@/cloud/graphql/client';
import { GetCommentWithRepliesDocument } from '@/cloud/graphql/documents/comments';
import type { CommentWithReplies } from '@/cloud/graphql/documents/commentTypes';

/**
 * A comment as the service has it now, for those whom it has refused a change: another phone may have made it, or the answer
 * got lost. Nothing where the service doesn't say.
 */
export async function askForComment(comment_id: string): Promise<CommentWithReplies | undefined> {
  const query = GetCommentWithRepliesDocument;
  const answer = await graphqlClient
    .query({ query, variables: { comment_id, limit: 1 }, fetchPolicy: 'no-cache' })
    .catch(() => undefined);
  return answer?.data?.comment ?? undefined;
}
