import type { Profile } from '@/cloud/graphql/documents/profileTypes';
import type { ProfileImage } from '@/state/profile/actions';

/** So many of the service's pictures are shown at first. */
const SHOWN = 8;

interface Current {
  pending?: ProfileImage;
  profile?: Pick<Profile, 'picture' | 'use_default_picture' | 'profile_default_image_id'>;
  /** Where the profile's default picture lies. */
  defaultPath?: string;
}

/** The picture that the person has now: one that waits to be saved counts before the profile's own. */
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
  /** Stands in a cell of its own. */
  current?: ProfileImage;
  isAllShown: boolean;
}

/** The service's pictures as they are offered. */
export function listDefaultPictures({ images, current, isAllShown }: Choice): ProfileImage[] {
  const pictures = images
    .map(({ profile_default_image_id: id = '', path: uri = '' }) => ({ type: 'default', id, uri }) as const)
    .filter(({ id }) => current?.type !== 'default' || id !== current.id);
  return isAllShown ? pictures : pictures.slice(0, SHOWN);
}
