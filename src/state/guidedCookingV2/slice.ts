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

/** What is read of a recipe, which is kept as it came. */
interface RecipeDocument {
  'torvel:instructions'?: {
    /** The appliance's category is a model's code, "TV11" for instance. */
    steps: { appliance_instruction?: { device_category?: string } }[];
  }[];
}

interface GuidedCookingV2Device {
  deviceId: string;
  modelNumber: string;
  /** The appliance was told to cook the current step. */
  hasSentCookCommand?: boolean;
  selectedProbe?: SelectedProbe;
  probeSettings?: ProbeSettings;
}

interface GuidedCookingV2Session {
  id: string;
  recipe?: RecipeDocument;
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
    /** Takes back the cook of the current step. */
    cancelCook({ session }) {
      if (session?.connectedDevice) session.connectedDevice.hasSentCookCommand = false;
    },
    setSelectedProbe({ session }, { payload }: PayloadAction<SelectedProbe>) {
      if (session?.connectedDevice) session.connectedDevice.selectedProbe = payload;
    },
    setProbeSettings({ session }, { payload }: PayloadAction<ProbeSettings>) {
      if (session?.connectedDevice) session.connectedDevice.probeSettings = payload;
    },
  },
});

export const { reducer: guidedCookingV2Reducer, actions: guidedCookingV2Actions } = slice;
