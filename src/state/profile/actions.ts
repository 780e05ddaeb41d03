import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/** A picked profile photo. The type "default" marks one of the built-in pictures. */
export interface ProfileImage {
  type: string;
  uri: string;
}

export const profileActionCreators = {
  incrementIgnoreAddProfileBioCounter: createAction('PROFILE_INCREMENT_IGNORE_BIO_COUNTER'),
  setUnsavedProfileImage: createAction<ProfileImage | undefined>('PROFILE_SET_UNSAVED_PROFILE_IMAGE'),
  /** With the address of the photo that the new one replaces. */
  uploadProfilePhoto: createAction<{ existingPicture?: string }>('PROFILE_UPLOAD_PROFILE_PHOTO'),
  uploadProfilePhotoSuccess: createAction<string>('PROFILE_UPLOAD_PROFILE_PHOTO_SUCCESS'),
  uploadProfilePhotoFailed: createAction<PromiseError>('PROFILE_UPLOAD_PROFILE_PHOTO_FAILED'),
};
