import { useEffect, useEffectEvent } from 'react';
import type { CommentMedia } from '@/cloud/graphql/documents/commentTypes';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';

/**
 * Puts the photos that a comment already has among those that will be sent with it; instead of them those that it had when somebody
 * left it half changed.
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
    // Of a comment that failed they are there already, without those that the person took out since.
    if (photoStateByCommentIdSelector(getStore().getState(), { commentId })) return;
    addCommentPhotos({ commentId, urls: changed ? urls.filter((url) => changed.includes(url)) : urls });
    const localMediaPaths = changed?.filter((path) => !urls.includes(path)) ?? [];
    if (localMediaPaths.length > 0) uploadCommentPhotos({ commentId, localMediaPaths });
  });
  // A comment that changes otherwise brings back no photo that the person has just removed.
  const known = urls?.join(' ');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the addresses say when
  useEffect(() => register(), [commentId, known]);
}
