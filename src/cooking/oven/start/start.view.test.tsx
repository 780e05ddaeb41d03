import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { put, take } from 'typed-redux-saga';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import type { OvenCookPayload } from '@/cooking/oven/settings/types';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import type { CommandStatus } from '@/state/commandCenter/types';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { ClientStatus } from '@/state/wifi/types';
import { DialogStage } from '@/testing/DialogStage';
import { renderHook } from '@/testing/renderHook';
import { renderSync } from '@/testing/renderSync';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { awaitStableValue, nextFrame } from '@/testing/waitUntil';
import { toasts } from '@/ui/design/toast/toasts';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { DevicesDetectedCard } from './DevicesDetectedCard';
import { useToafCookWithProbe } from './useToafCookWithProbe';

const deviceId = 'oven';
const probe = { address: 'p', name: 'Roast', battery_level: 80 };
const probes = {
  p: probe,
  taken: { address: 'taken', battery_level: 80 },
  empty: { address: 'empty', battery_level: 5 },
};
const payload: OvenCookPayload = {
  type: 'MANUAL',
  cooking_methods: [{ method_id: 'bake', cooking_method: CookingMethod.Bake }],
  probe: { target_temp: 145, probe_address: 'p' },
};
const failure = { code: -5, message: 'failed' } as CommandStatus['error'];

function openSetup(scanDelay?: number) {
  const showToast = vi.spyOn(toasts, 'show');
  const app = startTestStore({
    state: {
      Device: {
        uniqueDevices: {
          oven: { device_id: deviceId, device: { device_name: 'Olive' }, scanned_probes: ['p'] },
        },
        accessories: { probes },
      },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Process: { uniqueProcesses: { other: { deviceId: 'hub', probe_address: 'taken' } } },
    },
  });
  renderView(<DialogStage store={app.store} />);
  const hook = renderHook(app, () => useToafCookWithProbe({ deviceId, scanDelay }));
  const sent = (type: string) => app.actions.filter((action) => action.type === type);
  /**
   * Returns the latest command of this type that has a request id. The first search for probes has none, because its
   * answer isn't needed.
   */
  const latest = (type: string) =>
    sent(type).findLast(({ payload }) => (payload as { requestId?: string }).requestId) as unknown as {
      payload: { requestId: string };
    };
  /** Answers the latest command of a type. */
  async function answer(type: string, outcome: Partial<CommandStatus>) {
    const key = commandResponseKey(latest(type).payload.requestId, deviceId);
    for (const status of [{ loading: true }, { loading: false, ...outcome }]) {
      app.dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId: key, status }));
    }
    await vi.waitFor(() => expect(hook.current.startCookResponse.loading).toBe(false));
  }
  return { ...app, hook, sent, latest, answer, showToast };
}

const START = deviceActionCreators.startCook.type;
const SCAN = deviceActionCreators.startScanProbes.type;

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  dialogs.hideAll();
});

test("if the oven can't find the probe, the cook starts as soon as the probe is back", async () => {
  const { hook, dispatch, sent, latest, answer, showToast } = openSetup();
  hook.current.setSelectedProbe(probe);
  hook.current.startCook(payload);
  await vi.waitFor(() => expect(hook.current.startCookLoading).toBe(true));
  await answer(START, { error: failure });
  await vi.waitFor(() => expect(latest(SCAN)).toMatchObject({ payload: { duration: 0 } }));
  expect(hook.current.startCookLoading).toBe(true);
  // The stored list still contains the probe.
  await answer(SCAN, { data: { probes: [] } });
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: { scanned_probes: [] } }));
  await expect.element(page.getByText('Lost Connection to Probe')).toBeVisible();
  expect(hook.current.startCookLoading).toBe(false);

  dispatch(deviceActionCreators.updateDevice({ deviceId, device: { scanned_probes: ['p'] } }));
  await vi.waitFor(() => expect(sent(START)).toHaveLength(2));
  const [first, second] = sent(START) as unknown as { payload: { requestId: string; data: unknown } }[];
  expect(second?.payload.data).toEqual(first?.payload.data);
  expect(second?.payload.requestId).not.toBe(first?.payload.requestId);
  expect(showToast).not.toHaveBeenCalled();
});

test.each([
  ['the oven is connected to the probe, but refuses to cook', payload, { data: { probes: [probe] } }],
  ['there is no probe', { ...payload, probe: undefined }, undefined],
])('a refused start is reported as a failed command if %s', async (_, data, scanResult) => {
  const { hook, answer, latest, showToast } = openSetup();
  hook.current.setSelectedProbe(probe);
  hook.current.startCook(data);
  await answer(START, { error: failure });
  if (scanResult) {
    await vi.waitFor(() => expect(latest(SCAN)).toMatchObject({ payload: { duration: 0 } }));
    await answer(SCAN, scanResult);
  }
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledTimes(1));
  expect(showToast.mock.calls[0]?.[0]).toMatchObject({
    text1: 'Command Failed',
    text2: 'There was a problem reaching Olive. Please try again.',
    visibilityTime: 5000,
  });
  await vi.waitFor(() =>
    expect(hook.current).toMatchObject({ startCookLoading: false, selectedProbe: probe }),
  );
  expect(dialogs.getListed()).toEqual([]);
});

test("an oven with another phone's cook is reported as in use, without a search for the probe", async () => {
  const { dispatch, hook, answer, sent, showToast } = openSetup();
  dispatch(
    deviceActionCreators.updateDevice({
      deviceId,
      device: { device_state: 'DEV_STATE_COOKING_SESSION_RUNNING' },
    }),
  );
  hook.current.startCook(payload);
  await answer(START, { error: failure });
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce());
  expect(showToast.mock.calls[0]?.[0]).toMatchObject({
    text1: 'Already in Use',
    text2: "Olive is being used for another cook. End it on the oven, or wait until it's done.",
  });
  await vi.waitFor(() => expect(hook.current.startCookLoading).toBe(false));
  expect(sent(SCAN).filter(({ payload }) => (payload as { requestId?: string }).requestId)).toEqual([]);
});

test("an answer that arrives before the next render doesn't block the screen", async () => {
  const { run, hook, answer, showToast } = openSetup();
  run(function* () {
    const { payload: search } = yield* take(deviceActionCreators.startScanProbes.match);
    const requestId = commandResponseKey(search.requestId ?? '', deviceId);
    const status = { loading: false, data: { probes: [probe] } };
    yield* put(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
  });
  hook.current.setSelectedProbe(probe);
  hook.current.startCook(payload);
  await answer(START, { error: failure });
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(hook.current.startCookLoading).toBe(false));
});

test("an accepted cook can't be sent again before the oven reports it", async () => {
  const { hook, dispatch, answer } = openSetup();
  hook.current.startCook({ ...payload, probe: undefined });
  await answer(START, { data: {} });
  await nextFrame();
  expect(hook.current.startCookLoading).toBe(true);
  dispatch(processActionCreators.startProcessSuccess({ sessionId: 'bake', processObj: { deviceId } }));
  // Without the reported cook, the button would stay busy for seconds.
  await nextFrame();
  expect(hook.current.startCookLoading).toBe(false);
});

test('only a free and charged probe is offered', async () => {
  const { hook, dispatch } = openSetup();
  const scanned_probes = Object.keys(probes);
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: { scanned_probes } }));
  await vi.waitFor(() => expect(hook.current.validScannedProbes).toEqual([probe]));
});

test('the search for probes restarts whenever the oven reconnects', async () => {
  const { dispatch, sent } = openSetup();
  for (const searches of [1, 2]) {
    dispatch(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 1 } }));
    await vi.waitFor(() => expect(sent(SCAN)).toHaveLength(searches));
    dispatch(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
    await awaitStableValue(() => sent(SCAN).length);
  }
});

function Setup() {
  useToafCookWithProbe({ deviceId, scanDelay: 1000 });
  return null;
}

test('a screen that closes early starts no search and clears earlier results', () => {
  const device = { scanned_probes: ['p'] };
  const { store, actions, getState } = startTestStore({
    state: { Device: { uniqueDevices: { oven: device } } },
  });
  const draw = (view: ReactNode) => <Provider store={store}>{view}</Provider>;
  renderSync(draw(<Setup />)).redraw(draw(null));
  const types = actions.map(({ type }) => type);
  expect(types).toContain(deviceActionCreators.stopScanProbes.type);
  expect(types).not.toContain(SCAN);
  expect(getState().Device.uniqueDevices.oven?.scanned_probes).toEqual([]);
});

test.each([
  ['one probe', [probe], {}, ['Detected Roast!', 'Would you like to use this probe?', 'Link Probe']],
  ['several probes', [probe, probes.taken], {}, ['Probes Detected!', 'Select Probe']],
  [
    'a linked probe',
    [probe],
    { showConnected: true },
    ['Link Successful!', 'Find your probe settings above.'],
  ],
  [
    'one appliance',
    [{ category_id: '4', device: { device_name: 'Olive', model_number: 'TV11' } }],
    {},
    ['Detected Olive!', 'Would you like to use your Torvel MiniOven?', 'Link Torvel MiniOven'],
  ],
])("the card's texts for %s", async (_, devices, more, texts) => {
  const press = { onClose: vi.fn(), onButtonPress: vi.fn() };
  renderView(<DevicesDetectedCard isOpen={true} devices={devices} {...more} {...press} />);
  for (const text of texts) await expect.element(page.getByText(text)).toBeVisible();
});
