import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  useCommentChangedSubscription,
  useCommentReactionChangedSubscription,
} from '@/cloud/graphql/documents/comments';
import { onRealtimeReconnect, onRealtimeStart } from '@/cloud/graphql/links/realtimeLink';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';
import { checkAppendReplySubscription, evictDeletedComment } from '@/comments/data/lists';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { refetchComments } from './refetchComments';

interface Props {
  recipeId: string;
  /** Whether the screen only shows the first comments of the list, as a recipe's page does. */
  hasPreview?: boolean;
}

/**
 * Follows other users' comments on a recipe while the screen has the focus. Renders nothing. Because this is a separate
 * view, a change of focus doesn't render the comments again.
 */
export function CommentSubscription({ recipeId, hasPreview = false }: Props) {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const isFollowed = isFocused && Boolean(recipeId);
  const options = { variables: { recipeId }, skip: !isFollowed };
  // Subscribe without a handler: the cache updates the number of likes wherever the comment is shown.
  useCommentReactionChangedSubscription(options);
  useCommentChangedSubscription({
    ...options,
    onData({ data: { data } }) {
      const comment = data?.commentChanged;
      if (!evictDeletedComment(comment)) checkAppendReplySubscription(comment, navigation);
    },
  });
  useEffect(() => {
    if (!isFollowed) return;
    // Refetch the thread when the subscription starts, because a reply may have been written since the thread was
    // loaded.
    return onRealtimeStart(({ query, variables }) => {
      if (variables.recipeId === recipeId && query.includes('commentChanged')) {
        refetchActiveQuery(graphqlClient, 'GetCommentWithReplies');
      }
    });
  }, [isFollowed, recipeId]);
  useEffect(() => {
    if (!isFollowed) return;
    return onRealtimeReconnect(() => refetchComments(hasPreview));
  }, [isFollowed, hasPreview]);
  return null;
}
