import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { commentActionCreators as actions } from './actions';
import { commentReducer } from './reducer';

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    uploadCommentPhotos: 'COMMENT_UPLOAD_PHOTO',
    uploadCommentPhotoSuccess: 'COMMENT_UPLOAD_PHOTO_SUCCESS',
    uploadCommentPhotosFailed: 'COMMENT_UPLOAD_PHOTO_FAILED',
    retryUploadCommentPhotos: 'COMMENT_RETRY_UPLOAD_PHOTOS',
    addCommentPhotos: 'COMMENT_ADD_COMMENT_PHOTOS',
    clearCommentPhoto: 'COMMENT_CLEAR_PHOTO',
    deleteCommentPhoto: 'COMMENT_DELETE_PHOTO',
    forgetCommentPhotos: 'COMMENT_FORGET_PHOTOS',
  });
});

test('the photos of a comment are added, retried and deleted one by one', () => {
  const photos = (state: ReturnType<typeof commentReducer> | undefined) => state?.uploadCommentPhotosState;
  const error = Errors.RequestCanceled({ message: 'CANCELED' }).promiseError;
  const commentId = 'c1';
  const url = 'https://media/one.jpg';

  const before = [
    actions.uploadCommentPhotos({ commentId: 'other', localMediaPaths: ['one'] }),
    actions.uploadCommentPhotos({ commentId, localMediaPaths: ['one', 'two'] }),
    actions.uploadCommentPhotoSuccess({ commentId, localMediaPath: 'one', url }),
    actions.uploadCommentPhotosFailed({ commentId, localMediaPath: 'two', error }),
    actions.addCommentPhotos({ commentId, urls: [url, 'https://media/old.jpg'] }),
  ].reduce(commentReducer, undefined);
  expect(photos(before)).toEqual({
    other: { one: { loading: true, error: null } },
    c1: {
      one: { loading: false, data: url, error: null },
      two: { loading: false, error },
      'https://media/old.jpg': { loading: false, data: 'https://media/old.jpg', error: null },
    },
  });

  const after = [
    actions.uploadCommentPhotos({ commentId, localMediaPaths: ['two'] }),
    actions.deleteCommentPhoto({ commentId, localMediaPath: 'https://media/old.jpg' }),
    actions.deleteCommentPhoto({ commentId: 'other', localMediaPath: 'one' }),
  ].reduce(commentReducer, before);
  expect(photos(after)).toEqual({
    other: {},
    c1: { one: { loading: false, data: url, error: null }, two: { loading: true, error: null } },
  });
  expect(commentReducer(after, actions.deleteCommentPhoto({ commentId, localMediaPath: 'none' }))).toBe(
    after,
  );

  const withoutPhotos = commentReducer(after, actions.forgetCommentPhotos({ commentId }));
  const lateUpload = actions.uploadCommentPhotoSuccess({ commentId, localMediaPath: 'two', url });
  expect(photos(commentReducer(withoutPhotos, lateUpload))).toEqual({ other: {} });
});
