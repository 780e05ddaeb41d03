import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { addToLimitedList, RECENT_COOKS_LIMIT } from './lists';

/** The settings that a cooking method was last started with, and whether it kept the food warm afterwards. */
export interface LastCookingSettings {
  keep_warm?: boolean;
  [setting: string]: unknown;
}

/** Records are keyed by device id. Lists start with the most recent item. */
export interface CookControlSliceState {
  /** Keyed by device id, then by cooking method. */
  cookingSettings: Record<string, Record<string, LastCookingSettings>>;
  recentCookingFunctions: Record<string, string[]>;
  /** Paths in the preset tree. */
  recentPresets: Record<string, string[]>;
  recentToastPresets: Record<string, string[]>;
  dontShowKeepWarmWarning: boolean;
}

const initialState: CookControlSliceState = {
  cookingSettings: {},
  recentCookingFunctions: {},
  recentPresets: {},
  recentToastPresets: {},
  dontShowKeepWarmWarning: false,
};

function addRecentItem(lists: Record<string, string[]>, deviceId: string, value: string): void {
  lists[deviceId] = addToLimitedList({ list: lists[deviceId], value, limit: RECENT_COOKS_LIMIT });
}

type RecentPreset = PayloadAction<{ deviceId: string; path: string }>;

const slice = createSlice({
  name: 'cookControl',
  initialState,
  reducers: {
    setCookingSettings(
      state,
      { payload }: PayloadAction<{ deviceId: string; cookingMethod: string; settings: LastCookingSettings }>,
    ) {
      const { deviceId, cookingMethod, settings } = payload;
      state.cookingSettings[deviceId] ??= {};
      state.cookingSettings[deviceId][cookingMethod] = settings;
    },
    addRecentCookingFunction(
      state,
      { payload }: PayloadAction<{ deviceId: string; cookingFunction: string }>,
    ) {
      addRecentItem(state.recentCookingFunctions, payload.deviceId, payload.cookingFunction);
    },
    addRecentPreset(state, { payload }: RecentPreset) {
      addRecentItem(state.recentPresets, payload.deviceId, payload.path);
    },
    addRecentToastPreset(state, { payload }: RecentPreset) {
      addRecentItem(state.recentToastPresets, payload.deviceId, payload.path);
    },
    setDontShowKeepWarmWarning(state, { payload }: PayloadAction<boolean>) {
      state.dontShowKeepWarmWarning = payload;
    },
  },
});

export const { reducer, actions } = slice;
