import { graphqlClient } from '@/cloud/graphql/client';
import { GetCommentWithRepliesDocument } from '@/cloud/graphql/documents/comments';
import type { CommentWithReplies } from '@/cloud/graphql/documents/commentTypes';

/**
 * Returns a comment as the service has it now, or undefined if that is unknown. Use this after a failed change: another
 * phone may have made the change already, or only the response was lost.
 */
export async function fetchComment(comment_id: string): Promise<CommentWithReplies | undefined> {
  const query = GetCommentWithRepliesDocument;
  const answer = await graphqlClient
    .query({ query, variables: { comment_id, limit: 1 }, fetchPolicy: 'no-cache' })
    .catch(() => undefined);
  return answer?.data?.comment ?? undefined;
}
