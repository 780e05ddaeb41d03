import type { BatteryOptimization } from './types';

export const batteryOptimization: BatteryOptimization = {
  BatteryOptEnabled: async () => false,
  OpenOptimizationSettings: () => undefined,
  RequestDisableOptimization: () => undefined,
};
