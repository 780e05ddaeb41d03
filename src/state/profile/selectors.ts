import type { RootState } from '@/state/slices';
import type { ProfileImage } from './actions';

export const unsavedProfileImageSelector = (state: Pick<RootState, 'Profile'>): ProfileImage | undefined =>
  state.Profile.unsavedProfileImage;

export const ignoreAddProfileBioCounterSelector = (state: Pick<RootState, 'Profile'>): number =>
  state.Profile.ignoreAddProfileBioCounter;
