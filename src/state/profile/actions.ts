import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

/** The picture that the user has chosen for the profile: their own photo, or a picture from the service. */
export interface ProfileImage {
  type: 'upload' | 'default';
  uri: string;
  /** Only for pictures from the service. */
  id?: string;
}

export const profileActionCreators = {
  incrementIgnoreAddProfileBioCounter: createAction('PROFILE_INCREMENT_IGNORE_BIO_COUNTER'),
  setUnsavedProfileImage: createAction<ProfileImage | undefined>('PROFILE_SET_UNSAVED_PROFILE_IMAGE'),
  /** `existingPicture` is the address of the profile photo that the new one replaces. */
  uploadProfilePhoto: createAction<{ existingPicture?: string } | undefined>('PROFILE_UPLOAD_PROFILE_PHOTO'),
  uploadProfilePhotoSuccess: createAction<string>('PROFILE_UPLOAD_PROFILE_PHOTO_SUCCESS'),
  uploadProfilePhotoFailed: createAction<PromiseError>('PROFILE_UPLOAD_PROFILE_PHOTO_FAILED'),
};
