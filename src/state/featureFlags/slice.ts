import { createEntityAdapter, createSlice, type EntityState, type PayloadAction } from '@reduxjs/toolkit';
import { createRegionConfig } from '@/state/settings/region';

export interface FeatureFlag {
  name: string;
  enabled: boolean;
  /** Told to the REST services while the flag is on, except by released builds. */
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

/** Computed once: another region restarts the app. */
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
    /** Turns the flag to the opposite of what the sender shows. */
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
