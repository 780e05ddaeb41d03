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

/** Reports are drawn with the next frame, and handled after that. */
async function settled(): Promise<void> {
  await nextFrame();
  await nextFrame();
}

/** Somebody asks from time to time. */
async function beReady(): Promise<void> {
  isReady.mockReturnValue(true);
  await vi.waitFor(() => expect(isReady).toHaveLastReturnedWith(true));
  await settled();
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
  await settled();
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
  await settled();
  expect(showRegisterProbe).toHaveBeenCalledTimes(2);
});

test('a hub whose probes are all registered doesn’t stand before the others', async () => {
  await open({ hubs: [hub('a', { docked_list: ['old'] }), hub('b')] });
  await beReady();
  await vi.waitFor(() => expect(showRegisterProbe.mock.calls).toEqual([['b']]));
});

test.each<[string, Kitchen]>([
  ['registered probes', { hubs: [hub('a')], probes: { old: oldProbe } }],
  ['a hub out of reach', { hubs: [hub('a', { is_bt_connected: false })] }],
  ['a cooker', { hubs: [hub('a', { category_id: '2' })] }],
  ['a guest', { hubs: [hub('a', { role: 'CONTROL' })] }],
  ['a full hub', { hubs: [hub('a', { registered_list: ['1', '2', '3', '4'] })] }],
  ['somebody who has closed it three times', { hubs: [hub('a')], refusals: 3 }],
])('there is no offer for %s', async (_, kitchen) => {
  await open(kitchen);
  await beReady();
  expect(showRegisterProbe).not.toHaveBeenCalled();
});

test.each<[string, Kitchen]>([
  ['while another one is set up', { hubs: [hub('a')], screen: 'SetupDevice' }],
  ['before its probes are known', { hubs: [hub('a')], probes: {} }],
])('a hub that is met %s is not offered later', async (_, kitchen) => {
  const { dispatch } = await open(kitchen);
  await beReady();
  dispatch(screenActionCreators.setScreenLocation('CookControlMain'));
  dispatch(deviceActionCreators.updateProbe({ probeAddress: 'new', probe: newProbe }));
  await settled();
  expect(showRegisterProbe).not.toHaveBeenCalled();
});
