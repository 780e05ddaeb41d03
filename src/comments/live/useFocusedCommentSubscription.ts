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

/**
 * Follows what others say about a recipe, while the person looks at this screen. `hasPreview` is for the recipe's page, which
 * shows the first comments of the list.
 */
export function useFocusedCommentSubscription(recipeId: string | undefined, hasPreview = false): void {
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const isFollowed = isFocused && Boolean(recipeId);
  const options = { variables: { recipeId: recipeId ?? '' }, skip: !isFollowed };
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
}
