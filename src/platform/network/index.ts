import { addEventListener, configure } from '@react-native-community/netinfo';
import { config } from '@/base/config';
import type { Network, NetworkStatus } from './types';

// iPhones request an address to check whether a network has internet access. Use the cloud's address, because the
// library's own one is blocked in some places.
configure({
  reachabilityUrl: config.API_ENDPOINT,
  // Accept any response, because it proves that the address can be reached.
  reachabilityTest: async () => true,
});

/**
 * Whether Android hasn't checked the network yet. For a moment after the app's start, it then reports the phone as
 * offline.
 */
const isUnknown = ({ type, isInternetReachable }: NetworkStatus) =>
  type === 'unknown' && !isInternetReachable;

export const { onNetworkChange }: Network = {
  onNetworkChange: (listener) =>
    addEventListener((reported) => {
      const status = reported as NetworkStatus;
      listener(isUnknown(status) ? { ...status, isInternetReachable: null } : status);
    }),
};
