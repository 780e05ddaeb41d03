import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { temperatureUnitSetting } from '@/state/settings/settings';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { deviceActionCreators } from './actions';
import { useProbeAssets, useTemperatureConverter, useToafProbes } from './probeHooks';

function useAll() {
  return {
    converter: useTemperatureConverter(),
    assets: useProbeAssets('p1'),
    oven: useToafProbes({ deviceId: 'oven' }),
  };
}
type Results = ReturnType<typeof useAll>;

function View({ onRender }: { onRender: (result: Results) => void }) {
  onRender(useAll());
  return null;
}

function draw(state: Parameters<typeof startTestStore>[0]) {
  const app = startTestStore(state);
  const results: Results[] = [];
  renderSync(
    <Provider store={app.store}>
      <View onRender={(result) => results.push(result)} />
    </Provider>,
  );
  return { app, results, last: () => results.at(-1) as Results };
}

test('a view renders again only for readings of its own probes', async () => {
  const p1 = { number: 2, battery_level: 40, dock_number: 1 };
  const { app, results, last } = draw({
    state: {
      Device: {
        uniqueDevices: {
          oven: { scanned_probes: ['missing', 'p1'], system: { probe_scan_notification: 1 } },
        },
        accessories: { probes: { p1, p2: {} } },
      },
    },
  });
  expect(last().oven).toMatchObject({ scannedProbes: [p1], isScanning: true, hasNoRegisteredProbes: false });
  expect(last().assets).toMatchObject({
    probeIcon: { name: 'probe2Circle' },
    batteryIcon: { name: 'battery50Charging' },
  });

  const read = (probeAddress: string, probe: object) =>
    act(async () => {
      app.dispatch(deviceActionCreators.updateProbe({ probeAddress, probe: { ...probe } }));
      // Views are updated once per frame.
      await new Promise(requestAnimationFrame);
    });
  await read('p2', { internal_temp: 140 });
  expect(results).toHaveLength(1);
  await read('p1', { is_active: 1 });
  expect(last().assets.batteryIcon).toEqual({ name: 'battery50' });
  expect(last().oven.startScanning).toBe(results[0]?.oven.startScanning);

  last().oven.startScanning();
  last().oven.stopScanning();
  expect(app.actions.slice(-2)).toEqual([
    { type: 'DEVICE_START_SCAN_PROBES', payload: { deviceId: 'oven', duration: 7200 } },
    { type: 'DEVICE_STOP_SCAN_PROBES', payload: { deviceId: 'oven' } },
  ]);
});

test('converts temperatures for users who chose Celsius', () => {
  const { last } = draw({});
  const convert = () => [last().converter.toDisplayValue(212), last().converter.toStorageValue(100)];
  act(() => temperatureUnitSetting.setSetting('celsius'));
  expect(convert()).toEqual([100, 212]);
  act(() => temperatureUnitSetting.setSetting('fahrenheit'));
  expect(convert()).toEqual([212, 100]);
});
