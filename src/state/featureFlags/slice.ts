import { createEntityAdapter, createSlice, type EntityState, type PayloadAction } from '@reduxjs/toolkit';
import { createRegionConfig } from '@/state/settings/region';

export interface FeatureFlag {
  name: string;
  enabled: boolean;
  /** A key that requests to the REST services contain while the flag is enabled. Released builds don't send it. */
  sendToBackend?: { key: string; enabled: boolean };
}

export type FeatureFlagsSliceState = EntityState<FeatureFlag, string>;

const defaults = {
  lowResVideos: false,
  toafFavorites: false,
  toafGlobalSearch: false,
  toafCookSteps: false,
  toafRecipes: true,
  ambientSettings: true,
  profile: true,
  cookControlRedesignFavorites: false,
};
export type FeatureFlagName = keyof typeof defaults;

/** The default flags for the phone's region. Computed only once, because the app restarts when the region changes. */
export const initialFeatureFlags: FeatureFlag[] = Object.entries(
  createRegionConfig(defaults, {
    GB: (flags) => {
      flags.profile = false;
    },
  }),
).map(([name, enabled]) => ({ name, enabled }));

const adapter = createEntityAdapter<FeatureFlag, string>({ selectId: (flag) => flag.name });

const slice = createSlice({
  name: 'FeatureFlags',
  initialState: adapter.getInitialState({}, initialFeatureFlags),
  reducers: {
    /** Sets the opposite of the value in the payload, which is the value that the user sees. */
    toggleFlag(state, { payload }: PayloadAction<FeatureFlag>) {
      adapter.updateOne(state, { id: payload.name, changes: { enabled: !payload.enabled } });
    },
  },
});

export const featureFlagReducer = slice.reducer;
export const featureFlagActions = slice.actions;

const selectors = adapter.getSelectors(
  (state: { FeatureFlags: FeatureFlagsSliceState }) => state.FeatureFlags,
);
export const selectAllFeatureFlags = selectors.selectAll;
export const selectFeatureFlagByName = selectors.selectById;
