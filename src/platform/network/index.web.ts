/*
 * Reports the network status in browsers by combining the browser's own online state with the
 * status that the phone simulator sends. Each subscription keeps the simulator's last status in
 * `world`, and computes the result anew when either source changes.
 */
import { onPhoneEvent } from '@/platform/phoneWorld';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import type { Network, NetworkStatus } from './types';

const OFFLINE: NetworkStatus = { type: 'none', isInternetReachable: false, details: null };

/** Returns the status that the simulator sets, unless the browser itself is offline. */
function readStatus(world: PhoneEvents['network'] | undefined): NetworkStatus {
  // The browser's own state comes first: without a connection, even a simulated wifi is reported
  // as offline.
  if (!navigator.onLine || world?.type === 'none') return OFFLINE;
  if (!world) return { type: 'other', isInternetReachable: true, details: null };
  const details = world.type === 'cellular' ? { cellularGeneration: '4g' as const } : null;
  // A simulated network counts as reachable unless it says otherwise, so `{ type: 'wifi' }` gives
  // `isInternetReachable: true`.
  const { type, isInternetReachable = true } = world;
  return { type, isInternetReachable, details };
}

export const { onNetworkChange }: Network = {
  onNetworkChange(listener) {
    let world: PhoneEvents['network'] | undefined;
    let isListening = true;
    const report = () => listener(readStatus(world));
    const stopWorld = onPhoneEvent('network', (network) => {
      world = network;
      report();
    });
    addEventListener('online', report);
    addEventListener('offline', report);
    // Report a first status even if the simulator has sent none. A microtask can't be cancelled,
    // so `isListening` keeps it silent if the caller has already stopped listening.
    queueMicrotask(() => isListening && !world && report());
    return () => {
      isListening = false;
      stopWorld();
      removeEventListener('online', report);
      removeEventListener('offline', report);
    };
  },
};
