import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/** The picture that somebody chose for their profile: a photo of their own or one of the service's pictures. */
export interface ProfileImage {
  type: 'upload' | 'default';
  uri: string;
  /** Of one of the service's pictures. */
  id?: string;
}

export const profileActionCreators = {
  incrementIgnoreAddProfileBioCounter: createAction('PROFILE_INCREMENT_IGNORE_BIO_COUNTER'),
  setUnsavedProfileImage: createAction<ProfileImage | undefined>('PROFILE_SET_UNSAVED_PROFILE_IMAGE'),
  /** With the address of the photo that the new one replaces. */
  uploadProfilePhoto: createAction<{ existingPicture?: string } | undefined>('PROFILE_UPLOAD_PROFILE_PHOTO'),
  uploadProfilePhotoSuccess: createAction<string>('PROFILE_UPLOAD_PROFILE_PHOTO_SUCCESS'),
  uploadProfilePhotoFailed: createAction<PromiseError>('PROFILE_UPLOAD_PROFILE_PHOTO_FAILED'),
};
