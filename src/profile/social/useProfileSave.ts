import type { ErrorLike } from '@apollo/client';
import { useEffect, useEffectEvent, useState } from 'react';
import type { ProfileInput } from '@/cloud/graphql/documents/profileTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useFormRequest } from '@/state/hooks/useFormRequest';
import type { ProfileImage } from '@/state/profile/actions';
import { unsavedProfileImageSelector } from '@/state/profile/selectors';
import { canSaveUsername } from './username';

interface Mutation {
  loading: boolean;
  error?: ErrorLike;
  reset: () => void;
}

interface Options {
  username: string;
  bio: string;
  /** Address of the photo in the profile. A new photo gets the same file name. */
  existingPicture?: string;
  send: (profile: ProfileInput) => void;
  request: Mutation;
  /** Error of another request on the screen. */
  otherError?: unknown;
}

const isUsernameTaken = (error?: ErrorLike) => error?.message.includes('username_UNIQUE') ?? false;

/**
 * Returns a function that saves a profile, and the state of the form. The user's own photo is uploaded first, and its
 * address is then saved with the texts.
 */
export function useProfileSave({ username, bio, existingPicture, send, request, otherError }: Options) {
  const { t } = useTranslation('common', { keyPrefix: 'profileError' });
  const { uploadProfilePhoto, setUnsavedProfileImage } = useSliceActions('Profile');
  const pending = useAppSelector(unsavedProfileImageSelector);
  // Ignore uploads that began before this screen opened, or on a second copy of this screen. They must not save the
  // texts that are being edited here.
  const upload = useFormRequest(useAppSelector((state) => state.Profile.uploadProfilePhotoState));
  const [isShowingErrors, setShowingErrors] = useState(true);
  const [picture, setPicture] = useState(pending);
  if (pending && pending !== picture) setPicture(pending);

  const isBusy = upload.loading || request.loading;
  const sendWith = (choice: ProfileInput) => send({ username: username.trim(), bio: bio.trim(), ...choice });
  const getUploaded = (): ProfileInput =>
    upload.data ? { picture: upload.data, use_default_picture: false } : {};

  const saveUploadedPicture = useEffectEvent(() => {
    // Check the name again, because it may have changed during the upload.
    if (upload.data && canSaveUsername(username)) sendWith(getUploaded());
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each upload is followed by a save
  useEffect(() => saveUploadedPicture(), [upload.data]);

  function save() {
    // Ignore the call if the profile can't be saved now. A dialog can call this while the button is disabled.
    if (isBusy || !canSaveUsername(username)) return;
    if (pending?.type === 'upload') {
      upload.send(() => uploadProfilePhoto(existingPicture ? { existingPicture } : undefined));
    } else if (pending) sendWith({ profile_default_image_id: pending.id, use_default_picture: true });
    else sendWith(getUploaded());
    setShowingErrors(true);
  }

  const hasOtherError = Boolean(
    upload.error || otherError || (request.error && !isUsernameTaken(request.error)),
  );
  return {
    save,
    isBusy,
    /** The picture that was chosen last, even if it is already saved. */
    picture,
    isPictureChanged: pending !== undefined || Boolean(upload.data),
    choosePicture: (choice?: ProfileImage) => setUnsavedProfileImage(choice),
    usernameError: isShowingErrors && isUsernameTaken(request.error) ? t('usernameExists') : undefined,
    error: isShowingErrors && hasOtherError ? t('miscError') : undefined,
    /** Call this each time the username changes. */
    clearErrors() {
      setShowingErrors(false);
      if (request.error) request.reset();
    },
  };
}
