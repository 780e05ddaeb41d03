import { useEffect } from 'react';
import { onNetworkChange } from '@/platform/network';
import { onBackOnline } from '@/platform/network/backOnline';
import { type AppStore, getStore } from '@/state/access/store';
import { networkActionCreators } from '@/state/network/actions';
import { wifiActionCreators } from '@/state/wifi/actions';

export function watchNetwork(store: AppStore): () => void {
  const stops = [
    onNetworkChange((status) => store.dispatch(networkActionCreators.setNetInfo(status))),
    onBackOnline(() => store.dispatch(wifiActionCreators.connectIotConnection())),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

export function useNetworkEvent(): void {
  useEffect(() => watchNetwork(getStore()), []);
}
