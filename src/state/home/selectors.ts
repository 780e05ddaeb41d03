import type { RootState } from '@/state/slices';

export const isStoriesMutedSelector = ({ Home }: Pick<RootState, 'Home'>) => Home.isStoriesMuted;
