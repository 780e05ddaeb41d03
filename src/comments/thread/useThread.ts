import { useRef, useState } from 'react';
import { useGetCommentWithRepliesQuery } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { getCommentFragment } from '../data/records';
import { useFailedComments } from '../sending/useFailedComments';

/** Loads a comment and its replies, oldest first. Replies that couldn't be sent are returned as `failed`. */
export function useThread(parentCommentId: string) {
  const [isDeleted, setDeleted] = useState(false);
  const query = useGetCommentWithRepliesQuery({
    variables: { comment_id: parentCommentId, disable_paging: true, order_by: 'created_at' },
    freshness: 'opened',
    notifyOnNetworkStatusChange: true,
    skip: isDeleted,
  });
  const { data, loading, error } = query;
  const failure = useQueryFailure(query);
  const failed = useFailedComments(parentCommentId);
  const last = useRef<Comment>(undefined);
  // Keep showing a comment that is being deleted until the screen closes.
  const parent = data?.comment ?? getCommentFragment(parentCommentId) ?? last.current;
  last.current = parent;
  // The comment is gone only if the service responds without it. After a failure this is unknown.
  if (!isDeleted && data && !loading && !error && !parent) setDeleted(true);
  return {
    parent,
    replies: data?.comment?.replies_connection?.replies ?? [],
    failed,
    isLoading: loading,
    isGone: isDeleted,
    failure: parent ? undefined : failure,
  };
}
