/*
 * Brings back the unsent comments after a restart, all in parallel. Each is first looked up at the
 * service: if it had arrived, only its stored copy is removed. Otherwise its photos return to the
 * state and it is listed as failed, but it isn't sent again here.
 */
import type { CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { fetchComment } from '@/comments/data/fetchComment';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { commentActionCreators } from '@/state/comment/actions';
import { isStoredAsFailed, storeFailedComment } from './failedComments';
import { isSendingComment } from './sendComment';
import { getUnsentComments, removeUnsentComment } from './unsent';

/** Whether the service has received the comment. The app may have been closed before the response arrived. */
async function isPublished({ comment_id, message, media, photoSubmission }: CommentWithPhotoSubmission) {
  const comment = await fetchComment(comment_id);
  const photos = photoSubmission?.total ?? media?.length ?? 0;
  // An edit shares its ID with the published original, so the text must match too. If 3 photos
  // were added and the service has 2, the comment counts as unsent.
  return (
    comment?.is_draft === false && comment.message === message && (comment.media?.length ?? 0) === photos
  );
}

function restorePhotos({ comment_id: commentId, photoSubmission }: CommentWithPhotoSubmission): void {
  const { dispatch } = getStore();
  const media = photoSubmission?.media ?? [];
  // Photos with a URL are reused. Only the others are uploaded again.
  const urls = media.flatMap(({ url }) => url ?? []);
  const localMediaPaths = media.flatMap(({ url, localUrl }) => (url ? [] : (localUrl ?? [])));
  dispatch(commentActionCreators.addCommentPhotos({ commentId, urls }));
  if (localMediaPaths.length > 0) {
    dispatch(commentActionCreators.uploadCommentPhotos({ commentId, localMediaPaths }));
  }
}

/**
 * Covers the time of the request, when a second restore couldn't yet see the comment as sending or
 * failed.
 */
const commentsBeingChecked = new Set<string>();

async function restore(comment: CommentWithPhotoSubmission): Promise<void> {
  const { comment_id: commentId } = comment;
  const isHandled = () => isSendingComment(commentId) || isStoredAsFailed(comment);
  if (commentsBeingChecked.has(commentId) || isHandled()) return;
  commentsBeingChecked.add(commentId);
  const authorId = getUserId();
  const isAlreadyPublished = await isPublished(comment);
  commentsBeingChecked.delete(commentId);
  // Check again, because the user may have changed or resent the comment during the request. The
  // stored copy then stays.
  if (getUserId() !== authorId || isHandled()) return;
  if (isAlreadyPublished) return removeUnsentComment(commentId);
  restorePhotos(comment);
  storeFailedComment(comment);
}

/**
 * Restores the comments that weren't sent before the app was closed. They are listed as failed, so that the user can
 * send them again.
 */
export const restoreUnsentComments = () => Promise.all(getUnsentComments().map(restore));
