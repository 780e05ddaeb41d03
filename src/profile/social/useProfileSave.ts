import type { ErrorLike } from '@apollo/client';
import { useEffect, useEffectEvent, useState } from 'react';
import type { ProfileInput } from '@/cloud/graphql/documents/profileTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useOwnRequest } from '@/state/hooks/useOwnRequest';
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
  /** The address of the profile's own photo, whose file name the next one takes over. */
  existingPicture?: string;
  send: (profile: ProfileInput) => void;
  request: Mutation;
  /** Of something else that the screen asks for. */
  otherError?: unknown;
}

const isTaken = (error?: ErrorLike) => error?.message.includes('username_UNIQUE') ?? false;

/** Saves a profile: a photo of one's own is uploaded first, and its address goes with the texts. */
export function useProfileSave({ username, bio, existingPicture, send, request, otherError }: Options) {
  const { t } = useTranslation('common', { keyPrefix: 'profileError' });
  const { uploadProfilePhoto, setUnsavedProfileImage } = useSliceActions('Profile');
  const pending = useAppSelector(unsavedProfileImageSelector);
  // What was uploaded before the screen opened, or on the same page further up, doesn't save what is written here.
  const upload = useOwnRequest(useAppSelector((state) => state.Profile.uploadProfilePhotoState));
  const [isShowingErrors, setShowingErrors] = useState(true);
  const [picture, setPicture] = useState(pending);
  if (pending && pending !== picture) setPicture(pending);

  const isBusy = upload.loading || request.loading;
  const sendWith = (choice: ProfileInput) => send({ username: username.trim(), bio: bio.trim(), ...choice });
  const getUploaded = (): ProfileInput =>
    upload.data ? { picture: upload.data, use_default_picture: false } : {};

  const goOn = useEffectEvent(() => {
    // The name may have been changed meanwhile.
    if (upload.data && canSaveUsername(username)) sendWith(getUploaded());
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each upload is followed by its save
  useEffect(() => goOn(), [upload.data]);

  function save() {
    // A dialog may ask for it while the button is disabled.
    if (isBusy || !canSaveUsername(username)) return;
    if (pending?.type === 'upload') {
      upload.send(() => uploadProfilePhoto(existingPicture ? { existingPicture } : undefined));
    } else if (pending) sendWith({ profile_default_image_id: pending.id, use_default_picture: true });
    else sendWith(getUploaded());
    setShowingErrors(true);
  }

  const hasOtherError = Boolean(upload.error || otherError || (request.error && !isTaken(request.error)));
  return {
    save,
    isBusy,
    /** The last picture that was chosen, also when it is saved already. */
    picture,
    isPictureChanged: pending !== undefined || Boolean(upload.data),
    choosePicture: (choice?: ProfileImage) => setUnsavedProfileImage(choice),
    usernameError: isShowingErrors && isTaken(request.error) ? t('usernameExists') : undefined,
    error: isShowingErrors && hasOtherError ? t('miscError') : undefined,
    /** To be called at each change of the username. */
    forgetErrors() {
      setShowingErrors(false);
      if (request.error) request.reset();
    },
  };
}
