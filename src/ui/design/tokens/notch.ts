import { hasNotch as askPhone } from 'react-native-device-info';

export const hasNotch = askPhone();
