/*
 * Returns a callback that flips the user's like on a comment and then logs the tap, together with
 * the screen it happened on.
 */
import { useCallback } from 'react';
import type { CommentLikes } from '@/cloud/graphql/documents/commentTypes';
import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { screenLocationSelector } from '@/state/screen/selectors';
import { isLiked, toggleCommentLike } from './commentLikes';

export function useCommentToggleLike() {
  const screen = useAppSelector(screenLocationSelector);
  // The callback keeps its identity until the screen location changes, so it can stand in
  // dependency lists.
  return useCallback(
    (comment: CommentLikes) => {
      toggleCommentLike(comment);
      logClick(screen, {
        component_name: 'comment_reaction_button',
        component_content: 'LIKE',
        component_content_id: comment.comment_id,
        feature_code: 'comments',
        extra_attributes: { action: isLiked(comment) ? 'remove' : 'add' },
      });
    },
    [screen],
  );
}
