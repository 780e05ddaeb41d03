import { cache } from '@/cloud/graphql/client';
import { GetCommentSubmissionDocument } from '@/cloud/graphql/documents/comments';
import type { CommentPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { CommentPhotoSendState } from '@/cloud/graphql/enums';
import { getStore } from '@/state/access/store';
import type { UploadState } from '@/state/camera/types';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';

function stateOf(photos: UploadState[]): CommentPhotoSendState {
  if (photos.some(({ error }) => error)) return CommentPhotoSendState.Failed;
  return photos.every(({ data }) => data) ? CommentPhotoSendState.Success : CommentPhotoSendState.Sending;
}

const toSubmission = (commentId: string, photos: Record<string, UploadState>): CommentPhotoSubmission => ({
  __typename: 'CommentPhotoSubmission',
  commentId,
  total: Object.keys(photos).length,
  sent: Object.values(photos).filter(({ data }) => data).length,
  state: stateOf(Object.values(photos)),
  media: Object.entries(photos).map(([localUrl, { data = null }]) => ({
    __typename: 'CommentMedia',
    type: 'image',
    url: data,
    localUrl,
  })),
});

/** Returns the progress of a comment's photo uploads. Null if the comment has no photos in the state. */
export function getUploadProgress(commentId: string): CommentPhotoSubmission | null {
  const photos = photoStateByCommentIdSelector(getStore().getState(), { commentId });
  return photos ? toSubmission(commentId, photos) : null;
}

/**
 * Copies the progress of a comment's photo uploads to the GraphQL cache, where comment cards and waiting requests read
 * it.
 */
export function cacheUploadProgress(commentId: string): void {
  const photoSubmission = getUploadProgress(commentId);
  cache.writeQuery({
    query: GetCommentSubmissionDocument,
    variables: { commentId },
    data: { commentSubmission: { __typename: 'Comment', comment_id: commentId, photoSubmission } },
  });
}
