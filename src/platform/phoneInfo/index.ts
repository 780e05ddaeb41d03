import * as DeviceInfo from 'react-native-device-info';
import type { PhoneInformation } from './types';

export const phoneInfo: PhoneInformation = {
  readings: DeviceInfo,
  isLocationEnabled: DeviceInfo.isLocationEnabled,
};
