import { addEventListener, configure } from '@react-native-community/netinfo';
import { config } from '@/base/config';
import type { Network, NetworkStatus } from './types';

// iPhones ask an address for whether a network leads to the internet. The library's own is blocked in some places.
configure({
  reachabilityUrl: config.API_ENDPOINT,
  // Whatever it says, it was reached.
  reachabilityTest: async () => true,
});

/** Android calls itself offline until it has looked, which at the app's start takes a moment. */
const isUnknown = ({ type, isInternetReachable }: NetworkStatus) =>
  type === 'unknown' && !isInternetReachable;

export const { onNetworkChange }: Network = {
  onNetworkChange: (listener) =>
    addEventListener((reported) => {
      const status = reported as NetworkStatus;
      listener(isUnknown(status) ? { ...status, isInternetReachable: null } : status);
    }),
};
