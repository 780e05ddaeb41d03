import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/**
 * A picture in a comment. `localMediaPath` is the file's path on the phone, or the picture's address if it was already
 * online.
 */
interface CommentPhoto {
  commentId: string;
  localMediaPath: string;
}

export const commentActionCreators = {
  uploadCommentPhotos: createAction<{ commentId: string; localMediaPaths: string[] }>('COMMENT_UPLOAD_PHOTO'),
  uploadCommentPhotoSuccess: createAction<CommentPhoto & { url: string }>('COMMENT_UPLOAD_PHOTO_SUCCESS'),
  uploadCommentPhotosFailed: createAction<CommentPhoto & { error: PromiseError }>(
    'COMMENT_UPLOAD_PHOTO_FAILED',
  ),
  retryUploadCommentPhotos: createAction<{ commentId: string }>('COMMENT_RETRY_UPLOAD_PHOTOS'),
  /** Adds the pictures that a comment already has online when the user starts to edit it. */
  addCommentPhotos: createAction<{ commentId: string; urls: string[] }>('COMMENT_ADD_COMMENT_PHOTOS'),
  /** Deletes the picture and cancels its upload. */
  clearCommentPhoto: createAction<CommentPhoto>('COMMENT_CLEAR_PHOTO'),
  deleteCommentPhoto: createAction<CommentPhoto>('COMMENT_DELETE_PHOTO'),
  /** Cancels a comment's uploads and discards all unsaved changes to its pictures. */
  forgetCommentPhotos: createAction<{ commentId: string }>('COMMENT_FORGET_PHOTOS'),
};
