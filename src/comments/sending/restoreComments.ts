import type { CommentWithPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { askForComment } from '@/comments/data/askForComment';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { commentActionCreators } from '@/state/comment/actions';
import { isKnownAsFailed, keepFailedComment } from './failedComments';
import { isOnItsWay } from './sendComment';
import { forgetUnsentComment, getUnsentComments } from './unsent';

/** The service may have got it though the app was closed before the answer came. */
async function hasArrived({ comment_id, message, media, photoSubmission }: CommentWithPhotoSubmission) {
  const comment = await askForComment(comment_id);
  const photos = photoSubmission?.total ?? media?.length ?? 0;
  return (
    comment?.is_draft === false && comment.message === message && (comment.media?.length ?? 0) === photos
  );
}

function bringBackPhotos({ comment_id: commentId, photoSubmission }: CommentWithPhotoSubmission): void {
  const { dispatch } = getStore();
  const media = photoSubmission?.media ?? [];
  const urls = media.flatMap(({ url }) => url ?? []);
  const localMediaPaths = media.flatMap(({ url, localUrl }) => (url ? [] : (localUrl ?? [])));
  dispatch(commentActionCreators.addCommentPhotos({ commentId, urls }));
  if (localMediaPaths.length > 0) {
    dispatch(commentActionCreators.uploadCommentPhotos({ commentId, localMediaPaths }));
  }
}

const asked = new Set<string>();

async function restore(comment: CommentWithPhotoSubmission): Promise<void> {
  const { comment_id: commentId } = comment;
  const isCaredFor = () => isOnItsWay(commentId) || isKnownAsFailed(comment);
  if (asked.has(commentId) || isCaredFor()) return;
  asked.add(commentId);
  const writer = getUserId();
  const isThere = await hasArrived(comment);
  asked.delete(commentId);
  if (getUserId() !== writer || isCaredFor()) return;
  if (isThere) return forgetUnsentComment(commentId);
  bringBackPhotos(comment);
  keepFailedComment(comment);
}

/** Puts what was not published when the app was closed among the failed comments. */
export const restoreUnsentComments = () => Promise.all(getUnsentComments().map(restore));
