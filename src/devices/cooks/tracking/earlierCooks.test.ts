/*
 * Checks which cooks enter the history because of device reports that arrive after the app was
 * opened. `reopen` starts a store with the saga and stored data, the tests dispatch reports as if
 * they came from the appliances, and the recorded actions show what was posted. In most tests the
 * cook's data is stored before the app opens. The last two tests register it afterwards, which
 * normally leaves the history entry to the worker that sent the cook.
 */
import { expect, test } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord, RecordedDataEntry } from '@/state/device/types';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { startTestStore } from '@/testing/testStore';
import { processRootSaga } from './processRootSaga';

const historyData = { session_id: 'stew', cooking_method: 1 };
/**
 * `startedBy` has to equal the `clientId` that `reopen` puts into the store, or the saga takes the
 * cook for another phone's.
 */
const own: RecordedDataEntry = { startedBy: 'phone', historyData };

/** Opens the app again, with the data that it had stored about a cook. */
function reopen(recorded: RecordedDataEntry, uniqueProcesses: Record<string, CookProcess> = {}) {
  const app = startTestStore({
    families: [processRootSaga],
    state: {
      UserClient: { clientId: 'phone' },
      Device: {
        recordedData: { stew: recorded },
        uniqueDevices: {
          cooker: { category_id: '2', device: { model_number: 'TP21-6-WIFI' } },
          oven: { category_id: '4', device: { model_number: 'TV11' } },
        },
      },
      Process: { uniqueProcesses },
    },
  });
  return {
    ...app,
    // `device` is spread last, so a test can override the connection flag.
    report: (deviceId: string, device: DeviceRecord) =>
      app.dispatch(actions.notify({ deviceId, device: { is_wifi_connected: 1, ...device } })),
    // Returns the payloads of all posts so far, so comparing the whole list also reveals a
    // duplicate entry.
    history: () => app.actions.filter(historyActionCreators.postHistory.match).map(({ payload }) => payload),
  };
}

const createCooker = (operating_state: number) => ({ state: { operating_state, session_id: 'stew' } });
/**
 * The session id ties the report to the stored data under `stew`. Without it, the saga couldn't
 * find the cook's history data.
 */
const createOven = (state: string) => ({
  device_state: DeviceState.COOKING_SESSION_RUNNING,
  appliance_session: { state },
  cooking_sessions: [{ session_id: 'stew', settings: { type: 'MANUAL' } }],
});
const { ATTENDED_BLOCK, PREHEAT, COOKING } = ApplianceSessionState;

// Each case has one report of the waiting appliance and two of the running one. As two running
// reports follow each other, the test also shows that the second adds no further entry.
test.each<[string, string, DeviceRecord, DeviceRecord[]]>([
  ['cooker', 'TP21-6-WIFI', createCooker(11), [createCooker(2), createCooker(4)]],
  ['oven', 'TV11', createOven(ATTENDED_BLOCK), [createOven(PREHEAT), createOven(COOKING)]],
])(
  'a cook sent to the %s before the app was closed enters the history once it runs',
  (id, modelNumber, waiting, running) => {
    const app = reopen(own);
    app.report(id, waiting);
    expect(app.history()).toEqual([]);
    for (const report of running) app.report(id, report);
    // `isRepeated` is set, because the history may already have this entry: the app may have been closed before it
    // recorded that.
    expect(app.history()).toEqual([{ modelNumber, data: historyData, isRepeated: true }]);
  },
);

// The last two cases differ only in their progress: 100 shows that the cook ran, and 0 that Start
// was never pressed.
test.each([
  ['is done', { operating_state: 8, session_id: 'stew' }, 1],
  ['is on standby again', { operating_state: 0, session_id: 0, state_progress_percent: 100 }, 1],
  ['was never started', { operating_state: 0, session_id: 0, state_progress_percent: 0 }, 0],
])(
  'a cook that waited for Start is added to the history if it has run since: the cooker %s',
  (_, state, count) => {
    const app = reopen(own);
    const { cooker } = app.getState().Device.uniqueDevices;
    // The store gets the new state first, because the check for a pressed Start button is given
    // the store's state and the device's id, not the report.
    app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state } }));
    const report = (each: object) => [{ ...cooker, device_id: 'cooker', ...each }];
    // The saga looks only at cookers that were waiting in the previous report, and it pairs the
    // two reports by `device_id`.
    const prevDevices = report(createCooker(11));
    app.dispatch(smartDeviceActionCreators.handleNewDevicesData({ devices: report({ state }), prevDevices }));
    expect(app.history()).toHaveLength(count);
  },
);

// Each case breaks one condition for an entry: it isn't in the history yet, this phone started the
// cook, and the cook isn't part of a recipe.
test.each<[string, RecordedDataEntry, Record<string, CookProcess>?]>([
  ['that was added before', { ...own, isInHistory: true }],
  ['that another phone started', { ...own, startedBy: 'other' }],
  ['that belongs to a recipe', own, { stew: { deviceId: 'oven', type: COOKING_CATEGORY.GUIDED_COOKING } }],
])('no cook %s is added to the history', (_, recorded, processes) => {
  const app = reopen(recorded, processes);
  app.report('oven', createOven(COOKING));
  // Makes sure that the report has reached the cook's record. Otherwise the empty history would
  // prove nothing.
  expect(app.getState().Process.uniqueProcesses.stew?.applianceSession).toBeDefined();
  expect(app.history()).toEqual([]);
});

test('a cook that was sent since the app was opened isn’t added here, but by the worker that has sent it', () => {
  // Opens without history data, so that registering it below counts as sending the cook now. No
  // oven is waiting, so the saga notes the id and skips the cook when it runs.
  const app = reopen({});
  app.dispatch(deviceActionCreators.registerRecordedData({ id: 'stew', data: own }));
  app.report('cooker', createCooker(4));
  expect(app.history()).toEqual([]);
});

test.each(['before', 'after'])(
  'a cook that waited for the oven’s Start button is added to the history, if it was first reported %s the answer',
  (order) => {
    const app = reopen({});
    const answer = () => app.dispatch(deviceActionCreators.registerRecordedData({ id: 'stew', data: own }));
    // If the answer comes first, the cook has no record yet and is noted as sent now, until the
    // report of the waiting oven removes that note. If the report comes first, the oven is already
    // known to be waiting and the note is never made.
    if (order === 'after') answer();
    app.report('oven', createOven(ATTENDED_BLOCK));
    if (order === 'before') answer();
    expect(app.history()).toEqual([]);
    app.report('oven', createOven(PREHEAT));
    app.report('oven', createOven(COOKING));
    expect(app.history()).toEqual([{ modelNumber: 'TV11', data: historyData, isRepeated: true }]);
  },
);
