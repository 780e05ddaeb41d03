import { smartToafTypes } from '@/base/catalogue/appliances';

/** Kinds of appliances whose presets can be shown. */
export const PresetsDeviceEnum = { THERMOMETER: 'thermometer', TOAF: 'toaf' } as const;
export type PresetsDeviceEnum = (typeof PresetsDeviceEnum)[keyof typeof PresetsDeviceEnum];

export const getPresetsDeviceType = (modelNumber: string | undefined): PresetsDeviceEnum =>
  smartToafTypes.includes(modelNumber ?? '') ? PresetsDeviceEnum.TOAF : PresetsDeviceEnum.THERMOMETER;
