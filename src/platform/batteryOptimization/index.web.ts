import type { BatteryOptimization } from './types';

export const { RequestDisableOptimization }: BatteryOptimization = {
  RequestDisableOptimization: () => undefined,
};
