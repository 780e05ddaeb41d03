import { useEffect, useEffectEvent } from 'react';
import type { CommentMedia } from '@/cloud/graphql/documents/commentTypes';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';

/**
 * Registers the photos of an existing comment, so that they are sent with it again. For an unfinished edit, `changed`
 * contains the photos to send instead.
 */
export function useCommentPhotoSubmission(
  commentId: string | undefined,
  media: readonly CommentMedia[] | null | undefined,
  changed: readonly string[] | undefined,
): void {
  const { addCommentPhotos, uploadCommentPhotos } = useSliceActions('Comment');
  const urls = media?.flatMap(({ url }) => url ?? []);
  const register = useEffectEvent(() => {
    if (!commentId || !urls) return;
    // Skip a comment that failed: its photos are still in the state, without those that the user has removed.
    if (photoStateByCommentIdSelector(getStore().getState(), { commentId })) return;
    addCommentPhotos({ commentId, urls: changed ? urls.filter((url) => changed.includes(url)) : urls });
    const localMediaPaths = changed?.filter((path) => !urls.includes(path)) ?? [];
    if (localMediaPaths.length > 0) uploadCommentPhotos({ commentId, localMediaPaths });
  });
  // Depend on the photos' addresses only. Otherwise any other change of the comment would bring back a photo that the
  // user has just removed.
  const known = urls?.join(' ');
  // biome-ignore lint/correctness/useExhaustiveDependencies: only other addresses count as a change
  useEffect(() => register(), [commentId, known]);
}
