import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

interface SelectedProbe {
  address: string;
  name: string;
}

/** Temperatures are in °F. */
interface ProbeSettings {
  targetTempF: number;
  removeTempF: number;
  doneness?: string;
}

interface GuidedCookingV2Device {
  deviceId: string;
  modelNumber: string;
  selectedProbe?: SelectedProbe;
  probeSettings?: ProbeSettings;
}

interface GuidedCookingV2Session {
  id: string;
  /** The appliance that cooks the recipe. */
  connectedDevice?: GuidedCookingV2Device;
}

/** The recipe that is being played, of the kind that may use several appliances. */
export interface GuidedCookingV2State {
  session: GuidedCookingV2Session | null;
}

const initialState: GuidedCookingV2State = { session: null };

const slice = createSlice({
  name: 'guidedCookingV2',
  initialState,
  reducers: {
    setSelectedProbe({ session }, { payload }: PayloadAction<SelectedProbe>) {
      if (session?.connectedDevice) session.connectedDevice.selectedProbe = payload;
    },
    setProbeSettings({ session }, { payload }: PayloadAction<ProbeSettings>) {
      if (session?.connectedDevice) session.connectedDevice.probeSettings = payload;
    },
  },
});

export const { reducer: guidedCookingV2Reducer, actions: guidedCookingV2Actions } = slice;
