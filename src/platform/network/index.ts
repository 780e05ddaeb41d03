import { addEventListener, configure, type NetInfoChangeHandler } from '@react-native-community/netinfo';
import { config } from '@/base/config';
import type { Network } from './types';

// iPhones ask an address for whether a network leads to the internet. The library's own is blocked in some places.
configure({
  reachabilityUrl: config.API_ENDPOINT,
  // Whatever it says, it was reached.
  reachabilityTest: async () => true,
});

export const { onNetworkChange }: Network = {
  onNetworkChange: (listener) => addEventListener(listener as NetInfoChangeHandler),
};
