import { isBatteryOptimizationEnabledAsync } from 'expo-battery';
import { ActivityAction, startActivityAsync } from 'expo-intent-launcher';
import { Platform } from 'react-native';
import { config } from '@/base/config';
import { systemLog } from '@/base/log';
import type { BatteryOptimization } from './types';

const isAndroid = Platform.OS === 'android';

function open(...page: Parameters<typeof startActivityAsync>): void {
  if (!isAndroid) return;
  startActivityAsync(...page).catch((error) =>
    systemLog.error('Failed to open the battery optimization settings:', error),
  );
}

export const batteryOptimization: BatteryOptimization = {
  BatteryOptEnabled: async () => isAndroid && isBatteryOptimizationEnabledAsync(),
  OpenOptimizationSettings: () => open(ActivityAction.IGNORE_BATTERY_OPTIMIZATION_SETTINGS),
  RequestDisableOptimization: () =>
    open(ActivityAction.REQUEST_IGNORE_BATTERY_OPTIMIZATIONS, { data: `package:${config.APP_BUNDLE_ID}` }),
};
