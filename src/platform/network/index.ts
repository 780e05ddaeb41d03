import { addEventListener, type NetInfoChangeHandler } from '@react-native-community/netinfo';
import type { Network } from './types';

export const { onNetworkChange }: Network = {
  onNetworkChange: (listener) => addEventListener(listener as NetInfoChangeHandler),
};
