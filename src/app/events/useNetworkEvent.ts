import { useEffect } from 'react';
import { onNetworkChange } from '@/platform/network';
import { type AppStore, getStore } from '@/state/access/store';
import { networkActionCreators } from '@/state/network/actions';
import { wifiActionCreators } from '@/state/wifi/actions';

export function watchNetwork(store: AppStore): () => void {
  let wasReachable: boolean | null = null;
  return onNetworkChange((status) => {
    const isBack = wasReachable === false && status.isInternetReachable !== false;
    wasReachable = status.isInternetReachable;
    store.dispatch(networkActionCreators.setNetInfo(status));
    if (!isBack) return;
    store.dispatch(wifiActionCreators.connectIotConnection());
  });
}

export function useNetworkEvent(): void {
  useEffect(() => watchNetwork(getStore()), []);
}
