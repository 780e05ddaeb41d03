import { graphqlClient } from '@/cloud/graphql/client';
import { GetCommentWithRepliesDocument } from '@/cloud/graphql/documents/comments';
import type { CommentWithReplies } from '@/cloud/graphql/documents/commentTypes';

/**
 * Returns a comment as the service has it now, or undefined if that is unknown. Use this after a failed change, because
 * the service may have the change anyway: only its response was lost, or another phone has made the same change.
 */
export async function fetchComment(comment_id: string): Promise<CommentWithReplies | undefined> {
  const query = GetCommentWithRepliesDocument;
  const answer = await graphqlClient
    .query({ query, variables: { comment_id, limit: 1 }, fetchPolicy: 'no-cache' })
    .catch(() => undefined);
  return answer?.data?.comment ?? undefined;
}
