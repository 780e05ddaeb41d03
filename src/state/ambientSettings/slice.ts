import { createEntityAdapter, createSlice, type EntityState } from '@reduxjs/toolkit';

export const AmbientTemperatureEnum = { Show: 'Show', Hide: 'Hide' } as const;
export type AmbientTemperatureSetting = (typeof AmbientTemperatureEnum)[keyof typeof AmbientTemperatureEnum];

/** Whether a thermometer hub's cards show the ambient temperature. */
export interface AmbientSetting {
  deviceId: string;
  ambientTemperature: AmbientTemperatureSetting;
}

export type AmbientSettingsSliceState = EntityState<AmbientSetting, string>;

const adapter = createEntityAdapter<AmbientSetting, string>({ selectId: (setting) => setting.deviceId });

const slice = createSlice({
  name: 'AmbientSettings',
  initialState: adapter.getInitialState(),
  reducers: { updateAmbientSettings: adapter.upsertOne },
});

export const { reducer, actions } = slice;

export const { selectById: selectAmbientSettingsByDeviceId } = adapter.getSelectors(
  (state: { AmbientSettings: AmbientSettingsSliceState }) => state.AmbientSettings,
);
