import type { RootState } from '@/state/slices';

export const videoInModalSelector = (state: RootState) => state.Video.inModal;
