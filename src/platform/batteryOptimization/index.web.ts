import type { BatteryOptimization } from './types';

export const {
  BatteryOptEnabled,
  OpenOptimizationSettings,
  RequestDisableOptimization,
}: BatteryOptimization = {
  BatteryOptEnabled: async () => false,
  OpenOptimizationSettings: () => undefined,
  RequestDisableOptimization: () => undefined,
};
