import type { RootState } from '@/state/slices';

/** One setting for the sound of all stories. */
export const isStoriesMutedSelector = ({ Home }: Pick<RootState, 'Home'>) => Home.isStoriesMuted;
