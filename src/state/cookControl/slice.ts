import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { addToLimitedList, RECENT_COOKS_LIMIT } from './lists';

/** The settings that a cooking method was last started with, and the cook's choice of keeping warm. */
export interface LastCookingSettings {
  keep_warm?: boolean;
  [setting: string]: unknown;
}

/** The maps are keyed by device id; the lists hold the most recent first. */
export interface CookControlSliceState {
  /** By cooking method. */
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

function remember(lists: Record<string, string[]>, deviceId: string, value: string): void {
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
      remember(state.recentCookingFunctions, payload.deviceId, payload.cookingFunction);
    },
    addRecentPreset(state, { payload }: RecentPreset) {
      remember(state.recentPresets, payload.deviceId, payload.path);
    },
    addRecentToastPreset(state, { payload }: RecentPreset) {
      remember(state.recentToastPresets, payload.deviceId, payload.path);
    },
    setDontShowKeepWarmWarning(state, { payload }: PayloadAction<boolean>) {
      state.dontShowKeepWarmWarning = payload;
    },
  },
});

export const { reducer, actions } = slice;
