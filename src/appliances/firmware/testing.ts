/*
 * Provides the records, the offer and the controls that the tests of the firmware page share.
 * `openFirmware` renders the app, fakes the clock, opens the page for appliance "D" and returns
 * functions to let time pass, change the record and answer a check. `answer` builds on `change`,
 * and `change` on `pass`, so each of them moves the clock and waits for a frame.
 */
import { onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigate } from '@/navigation/navigationService';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { renderApp } from '@/testing/renderApp';
import { advanceTimersUntil, nextFrame } from '@/testing/waitUntil';

const wifi = { is_wifi_connected: 1 };
export const applianceRecords = {
  cooker: {
    ...wifi,
    category_id: '2',
    device: { model_number: 'TP21-6-WIFI', manifest_version: '1.2.0', device_name: 'Big Pot' },
  },
  hub: {
    ...wifi,
    category_id: '3',
    device: { model_number: 'TV12-4D-HUB', manifest_version: '1.2.0', device_name: 'Grill Quill' },
    registered_list: ['aa'],
  },
  oven: {
    ...wifi,
    category_id: '4',
    device: { model_number: 'TV11', manifest_version: '1.2.0', device_name: 'Mini Oven' },
  },
} satisfies Record<string, DeviceRecord>;

/**
 * Newer than the 1.2.0 of the records above.
 */
export const firmwareOffer = {
  version: 'v1.3.0',
  description: 'Steadier readings on the grill, and a calmer sound when the food is ready.',
};

/**
 * Looks once, without waiting, so it suits both `advanceTimersUntil` and checks that a text is
 * absent.
 */
export const isShown = (text: string) => page.getByText(text, { exact: true }).query() !== null;
export const button = (name: string) => page.getByRole('button', { name });

interface Start {
  record: DeviceRecord;
  /**
   * Added to the route's params, next to `deviceId`.
   */
  params?: object;
  /**
   * Whole slices, which replace the defaults instead of being merged into them.
   */
  state?: object;
  clientStatus?: ClientStatus;
}

/** Opens the firmware page of the appliance "D" above the first page. The test controls the time. */
export async function openFirmware({ record, params, state, clientStatus = ClientStatus.CONNECTED }: Start) {
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Device: { uniqueDevices: { D: record, other: applianceRecords.oven } },
      Wifi: { clientStatus },
      ...state,
    },
  });
  // Only these are faked. Animation frames stay real, so `nextFrame` still works while the clock
  // stands still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  // Runs after a failed test too, so the fake clock can't leak into the next one.
  onTestFinished(() => void vi.useRealTimers());
  navigate('FirmwareUpdateFromMore', { deviceId: 'D', ...params });
  await advanceTimersUntil(() => page.getByRole('heading').elements().length);
  // Wait until the page has sent its first requests, which happens after it has rendered.
  for (let frames = 0; frames < 3; frames += 1) await nextFrame();
  // Timers fire first; the frame then lets the page render their effects.
  const pass = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    await nextFrame();
  };
  const change = async (device: DeviceRecord) => {
    app.dispatch(actions.updateDevice({ deviceId: 'D', device }));
    await pass(20);
  };
  return {
    ...app,
    change,
    // Keeps the five kinds of requests that matter here, in the order sent, so unrelated actions
    // can't disturb exact comparisons.
    getRequestTypes: () =>
      app.actions
        .filter((action) =>
          [actions.otaReset, actions.getOtaStatus, actions.checkForUpdate, actions.ota, actions.connect].some(
            (creator) => creator.match(action),
          ),
        )
        .map(({ type }) => type),
    /** Simulates the response of the devices service to a check. */
    async answer(manifest?: typeof firmwareOffer) {
      const has_new_update = Boolean(manifest);
      const outcome = actions.checkForUpdateSuccess({ has_new_update, manifest });
      app.dispatch(withMeta(outcome, { deviceId: 'D' }));
      // The offer also goes into the appliance's record. Without one, the record gets an empty
      // manifest.
      await change({ system: { has_new_update }, manifest: manifest ?? {} });
    },
    pass,
  };
}
