import type { RootState } from '@/state/slices';

interface Props {
  deviceId: string;
}

export const cookingSettingsSelector = (state: RootState, { deviceId }: Props) =>
  state.CookControl.cookingSettings[deviceId];

export const recentCookingFunctionsSelector = (state: RootState, { deviceId }: Props) =>
  state.CookControl.recentCookingFunctions[deviceId];

export const recentPresetsSelector = (state: RootState, { deviceId }: Props) =>
  state.CookControl.recentPresets[deviceId];

export const recentToastPresetsSelector = (state: RootState, { deviceId }: Props) =>
  state.CookControl.recentToastPresets[deviceId];
