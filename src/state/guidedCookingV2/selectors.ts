import type { RootState } from '@/state/slices';

const selectConnectedDevice = ({ GuidedCookingV2 }: RootState) => GuidedCookingV2.session?.connectedDevice;
export const selectSelectedProbe = (state: RootState) => selectConnectedDevice(state)?.selectedProbe;
export const selectProbeSettings = (state: RootState) => selectConnectedDevice(state)?.probeSettings;
