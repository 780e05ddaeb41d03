import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { navigationRef } from '@/navigation/navigationService';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import { globalPopupModalActionCreators } from '@/state/globalPopupModal/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
import GlobalModal from './GlobalModal';

const isReady = vi.spyOn(navigationRef, 'isReady');

const newProbe: ProbeRecord = { registered: false };
const oldProbe: ProbeRecord = { registered: true };
const hub = (device_id: string, changes?: DeviceRecord): DeviceRecord => ({
  device_id,
  category_id: '3',
  is_bt_connected: true,
  docked_list: ['old', 'new'],
  ...changes,
});

const close: (() => void)[] = [];
const showRegisterProbe = vi.fn(
  (_deviceId: string) => new Promise<void>((resolve) => void close.push(resolve)),
);
beforeEach(() => void showRegisterProbe.mockClear());

/** Waits until reports have been rendered and handled. */
async function waitForReports(): Promise<void> {
  await nextFrame();
  await nextFrame();
}

/** Marks the navigation as ready, and waits until the component reacts to that. */
async function beReady(): Promise<void> {
  isReady.mockReturnValue(true);
  await vi.waitFor(() => expect(isReady).toHaveLastReturnedWith(true));
  await waitForReports();
}

interface Kitchen {
  hubs: DeviceRecord[];
  probes?: Record<string, ProbeRecord>;
  screen?: string;
  refusals?: number;
}

async function open({
  hubs,
  probes = { old: oldProbe, new: newProbe },
  screen = 'CookControlMain',
  refusals = 0,
}: Kitchen) {
  const app = startTestStore({
    state: {
      Device: {
        uniqueDevices: Object.fromEntries(hubs.map((device) => [device.device_id, device])),
        accessories: { probes },
      },
      Screen: { screenLocation: screen },
      GlobalPopupModal: { counters: { ignoreRegisterProbeModal: refusals } },
    },
  });
  isReady.mockClear().mockReturnValue(false);
  renderView(
    <Provider store={app.store}>
      <GlobalModal showRegisterProbe={showRegisterProbe} />
    </Provider>,
  );
  await vi.waitFor(() => expect(isReady).toHaveBeenCalled());
  await waitForReports();
  return app;
}

test('new probes are offered once for each hub, one hub after the other', async () => {
  const { dispatch, getState } = await open({ hubs: [hub('a'), hub('b')], refusals: 2 });
  expect(showRegisterProbe).not.toHaveBeenCalled();
  await beReady();
  await vi.waitFor(() => expect(showRegisterProbe.mock.calls).toEqual([['a']]));
  expect(getState().GlobalPopupModal.currentModal).toBe('registerProbe');

  close.pop()?.();
  await vi.waitFor(() => expect(showRegisterProbe.mock.calls).toEqual([['a'], ['b']]));
  dispatch(globalPopupModalActionCreators.incrementCounter('ignoreRegisterProbeModal'));
  close.pop()?.();
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'c', device: hub('c'), force: true }));
  await waitForReports();
  expect(showRegisterProbe).toHaveBeenCalledTimes(2);
});

test("a hub with only registered probes doesn't block the offer for other hubs", async () => {
  await open({ hubs: [hub('a', { docked_list: ['old'] }), hub('b')] });
  await beReady();
  await vi.waitFor(() => expect(showRegisterProbe.mock.calls).toEqual([['b']]));
});

test.each<[string, Kitchen]>([
  ['registered probes', { hubs: [hub('a')], probes: { old: oldProbe } }],
  ['a disconnected hub', { hubs: [hub('a', { is_bt_connected: false })] }],
  ['a cooker', { hubs: [hub('a', { category_id: '2' })] }],
  ['a guest', { hubs: [hub('a', { role: 'CONTROL' })] }],
  ['a hub that can’t hold more probes', { hubs: [hub('a', { registered_list: ['1', '2', '3', '4'] })] }],
  ['a user who has dismissed it three times', { hubs: [hub('a')], refusals: 3 }],
])('no registration is offered for %s', async (_, kitchen) => {
  await open(kitchen);
  await beReady();
  expect(showRegisterProbe).not.toHaveBeenCalled();
});

test.each<[string, Kitchen]>([
  ['during the set-up of another one', { hubs: [hub('a')], screen: 'SetupDevice' }],
  ['before its probes are known', { hubs: [hub('a')], probes: {} }],
])("a hub that is first seen %s isn't offered later", async (_, kitchen) => {
  const { dispatch } = await open(kitchen);
  await beReady();
  dispatch(screenActionCreators.setScreenLocation('CookControlMain'));
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'new', probe: newProbe }));
  await waitForReports();
  expect(showRegisterProbe).not.toHaveBeenCalled();
});
