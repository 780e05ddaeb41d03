import { Linking } from 'react-native';
import * as DeviceInfo from 'react-native-device-info';
import type { PhoneInformation } from './types';

export const phoneInfo: PhoneInformation = {
  properties: DeviceInfo,
  isLocationEnabled: DeviceInfo.isLocationEnabled,
  openLocationSettings: () => Linking.sendIntent('android.settings.LOCATION_SOURCE_SETTINGS'),
};
