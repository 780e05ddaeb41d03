import type { Profile } from '@/cloud/graphql/documents/profileTypes';
import type { ProfileImage } from '@/state/profile/actions';

/** Number of the service's pictures that are shown at first. */
const SHOWN = 8;

interface Current {
  pending?: ProfileImage;
  profile?: Pick<Profile, 'picture' | 'use_default_picture' | 'profile_default_image_id'>;
  /** Address of the profile's default picture. */
  defaultPath?: string;
}

/** Returns the user's current picture. A picture that isn't saved yet takes precedence over the one in the profile. */
export function findCurrentPicture({ pending, profile, defaultPath }: Current): ProfileImage | undefined {
  if (pending) return pending;
  if (profile?.picture && profile.use_default_picture === false) {
    return { type: 'upload', uri: profile.picture };
  }
  const id = profile?.profile_default_image_id;
  return id && defaultPath ? { type: 'default', id, uri: defaultPath } : undefined;
}

interface DefaultImage {
  profile_default_image_id?: string;
  path?: string;
}

interface Choice {
  images: readonly DefaultImage[];
  /** The current picture. It has its own cell, so it is left out of the list. */
  current?: ProfileImage;
  isAllShown: boolean;
}

/** Returns the service's pictures that are offered to the user. */
export function listDefaultPictures({ images, current, isAllShown }: Choice): ProfileImage[] {
  const pictures = images
    .map(({ profile_default_image_id: id = '', path: uri = '' }) => ({ type: 'default', id, uri }) as const)
    .filter(({ id }) => current?.type !== 'default' || id !== current.id);
  return isAllShown ? pictures : pictures.slice(0, SHOWN);
}
