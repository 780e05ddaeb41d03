import { ActivityAction, startActivityAsync } from 'expo-intent-launcher';
import { Platform } from 'react-native';
import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import type { BatteryOptimization } from './types';

export const { RequestDisableOptimization }: BatteryOptimization = {
  RequestDisableOptimization() {
    if (Platform.OS !== 'android') return;
    startActivityAsync(ActivityAction.REQUEST_IGNORE_BATTERY_OPTIMIZATIONS, {
      data: `package:${config.APP_BUNDLE_ID}`,
    }).catch((error) => systemLog.error('Battery optimisation was not asked for:', error));
  },
};
