import type { RootState } from '@/state/slices';

/** Whether a guided recipe is ending its cook at this moment. */
export const cancelDeviceLoadingSelector = (state: RootState) =>
  !!state.GuidedCooking.cancelDeviceState?.loading;
