import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  useCommentChangedSubscription,
  useCommentReactionChangedSubscription,
} from '@/cloud/graphql/documents/comments';
import { onRealtimeGap, onRealtimeStart } from '@/cloud/graphql/links/realtimeLink';
import { refetchActive } from '@/cloud/graphql/refetchActive';
import { checkAppendReplySubscription, evictDeletedComment } from '@/comments/data/lists';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { catchUp } from './catchUp';

interface Props {
  recipeId: string;
  /** For the recipe's page, which shows the first comments of the list. */
  hasPreview?: boolean;
}

/**
 * Follows what others say about a recipe, while the person looks at the screen that it stands in. Shows nothing: a view of its
 * own, so that the comments aren't drawn whenever another screen opens over them.
 */
export function FollowedComments({ recipeId, hasPreview = false }: Props) {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const isFollowed = isFocused && Boolean(recipeId);
  const options = { variables: { recipeId }, skip: !isFollowed };
  // The cache takes the new count to wherever the comment stands.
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
    // Somebody may have answered between the thread's arrival and now.
    return onRealtimeStart(({ query, variables }) => {
      if (variables.recipeId === recipeId && query.includes('commentChanged')) {
        refetchActive(graphqlClient, 'GetCommentWithReplies');
      }
    });
  }, [isFollowed, recipeId]);
  useEffect(() => {
    if (!isFollowed) return;
    return onRealtimeGap(() => catchUp(hasPreview));
  }, [isFollowed, hasPreview]);
  return null;
}
