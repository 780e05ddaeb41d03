import { useRef, useState } from 'react';
import { useGetCommentWithRepliesQuery } from '@/cloud/graphql/documents/comments';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { getCommentFragment } from '../data/records';
import { useFailedComments } from '../sending/useFailedComments';

/** A comment with all its replies in the order of time. Those that could not be sent come last. */
export function useThread(parentCommentId: string) {
  const [isGone, setGone] = useState(false);
  const query = useGetCommentWithRepliesQuery({
    variables: { comment_id: parentCommentId, disable_paging: true, order_by: 'created_at' },
    freshness: 'opened',
    notifyOnNetworkStatusChange: true,
    skip: isGone,
  });
  const { data, loading, error } = query;
  const failure = useQueryFailure(query);
  const failed = useFailedComments(parentCommentId);
  const last = useRef<Comment>(undefined);
  // One that is being deleted is shown until the screen closes.
  const parent = data?.comment ?? getCommentFragment(parentCommentId) ?? last.current;
  last.current = parent;
  // Only an answer without it says so. After a failure nobody knows.
  if (!isGone && data && !loading && !error && !parent) setGone(true);
  return {
    parent,
    replies: data?.comment?.replies_connection?.replies ?? [],
    failed,
    isLoading: loading,
    isGone,
    failure: parent ? undefined : failure,
  };
}
