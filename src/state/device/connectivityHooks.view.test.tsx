/*
 * Renders two views on one test store and checks what the hooks return before and after the state
 * changes. View calls the hooks through useAll and hands each result to its onRender callback, so
 * the mock holds the history of renders. The first half checks the initial state and the actions
 * sent by mounting, the second dispatches new state and reads the latest render again.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { useNetworkInfo } from '@/state/network/useNetworkInfo';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { deviceActionCreators as actions } from './actions';
import { useConnectivity } from './useConnectivity';
import { useSmartThermometer } from './useSmartThermometer';

function useAll() {
  return {
    thermometer: useSmartThermometer({ deviceId: 'hub' }),
    status: useConnectivity('TV12-3C-HUB', ({ getDeviceStatus }) => getDeviceStatus({ deviceId: 'hub' })),
    network: useNetworkInfo(),
  };
}

function View({ onRender }: { onRender: (results: ReturnType<typeof useAll>) => void }) {
  onRender(useAll());
  return null;
}

test('a hub lists its probes by number, and its firmware decides how many it can have', () => {
  // The registered list is out of order and has an address without a probe record. The expected
  // result is p1 before p2, with "unknown" left out.
  const app = startTestStore({
    state: {
      App: { deviceInfo: { APP_VERSION: '1.0.0' } },
      Device: {
        uniqueDevices: {
          hub: {
            category_id: '3',
            is_wifi_connected: 1,
            registered_list: ['p2', 'unknown', 'p1'],
            device: { model_number: 'TV12-3C-HUB', manifest_version: 'v1.1.0' },
          },
        },
        accessories: { probes: { p1: { number: 1 }, p2: { number: 2 } } },
      },
    },
  });
  const draw = vi.fn<(results: ReturnType<typeof useAll>) => void>();
  renderSync(
    <Provider store={app.store}>
      <View onRender={draw} />
      <View onRender={() => undefined} />
    </Provider>,
  );
  // Reads the mock at each call, so the same helper returns the new render after the dispatches
  // below.
  const last = () => draw.mock.lastCall?.[0];
  expect(last()).toMatchObject({
    thermometer: { isConnected: true, sortedProbes: [{ number: 1 }, { number: 2 }], registeredProbeLimit: 4 },
    status: 'AVAILABLE',
    network: { isCellular: false },
  });
  // Two views need the list of features, but only one requests it.
  expect(app.actions).toEqual([actions.retrieveFeatureCompatibilities()]);

  // The app's 1.0.0 equals the minimum and the hub's v1.1.0 exceeds v1.0.0, so the entry applies
  // and the limit rises from 4 to 8, even though the hub goes offline in the same step.
  const limit = { name: 'probe_limit', model_number: 'TV12-3C-HUB' };
  act(() => {
    app.dispatch(
      actions.retrieveFeatureCompatibilitiesSuccess([
        { ...limit, min_app_version: '1.0.0', min_fw_version: 'v1.0.0' },
      ]),
    );
    app.dispatch({ type: 'WIFI_SET_STATE', payload: { clientStatus: 'disconnected' } });
    const details = { cellularGeneration: '3g' };
    app.dispatch({ type: 'SET_NET_INFO', payload: { type: 'cellular', isInternetReachable: true, details } });
  });
  expect(last()).toMatchObject({
    thermometer: { isConnected: false, registeredProbeLimit: 8 },
    status: 'DISCONNECTED',
    network: { isCellular: true, cellularGeneration: '3g' },
  });
});
