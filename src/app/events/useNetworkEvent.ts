import { useEffect } from 'react';
import { onNetworkChange } from '@/platform/network';
import { onBackOnline } from '@/platform/network/backOnline';
import { type AppStore, getStore } from '@/state/access/store';
import { networkActionCreators } from '@/state/network/actions';
import { wifiActionCreators } from '@/state/wifi/actions';

/**
 * Time in ms in which a phone that is back online should connect to the cloud. After that, the user is told that the
 * cloud can't be reached.
 */
const RETURN_MS = 10_000;

export function watchNetwork(store: AppStore): () => void {
  const stops = [
    onNetworkChange((status) => {
      store.dispatch(networkActionCreators.setNetInfo(status));
      const { isReturning } = store.getState().Network;
      if (isReturning) setTimeout(() => store.dispatch(networkActionCreators.endReturn()), RETURN_MS);
    }),
    onBackOnline(() => store.dispatch(wifiActionCreators.connectIotConnection())),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

export function useNetworkEvent(): void {
  useEffect(() => watchNetwork(getStore()), []);
}
