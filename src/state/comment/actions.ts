import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/** One picture of a comment: its local path, or its address when it was online already. */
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
  /** Uploads again what had failed. */
  retryUploadCommentPhotos: createAction<{ commentId: string }>('COMMENT_RETRY_UPLOAD_PHOTOS'),
  /** The pictures that an existing comment already has. */
  addCommentPhotos: createAction<{ commentId: string; urls: string[] }>('COMMENT_ADD_COMMENT_PHOTOS'),
  /** Deletes the picture, and ends its upload. */
  clearCommentPhoto: createAction<CommentPhoto>('COMMENT_CLEAR_PHOTO'),
  deleteCommentPhoto: createAction<CommentPhoto>('COMMENT_DELETE_PHOTO'),
  /** Ends all uploads of a comment. What the service has of it holds again. */
  forgetCommentPhotos: createAction<{ commentId: string }>('COMMENT_FORGET_PHOTOS'),
};
