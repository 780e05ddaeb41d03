import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DOCUMENT_ENGINE, type DocumentCook } from '@/state/guidedCookingV2/record';
import type { GuidedCookingV2Timer } from '@/state/guidedCookingV2/types';
import { startTestStore } from '@/testing/testStore';
import { processActionCreators as actions } from './actions';
import * as select from './selectors';
import type { CookProcess } from './types';

const open = () => startTestStore();
let app: ReturnType<typeof open>;

beforeEach(() => {
  app = open();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

const slice = () => app.getState().Process;

function start(processes: Record<string, CookProcess>) {
  for (const [sessionId, processObj] of Object.entries(processes)) {
    app.dispatch(actions.startProcessSuccess({ sessionId, processObj }));
  }
}

test('action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    startProcess: 'PROCESS_START_PROCESS',
    startProcessSuccess: 'PROCESS_START_PROCESS_SUCCESS',
    resetProcesses: 'PROCESS_RESET_PROCESSES',
    removeProcess: 'PROCESS_REMOVE_PROCESS',
    removeProcessSuccess: 'PROCESS_REMOVE_PROCESS_SUCCESS',
    endCook: 'PROCESS_END_COOK',
    reportCookEnded: 'PROCESS_REPORT_COOK_ENDED',
    storePendingEnd: 'PROCESS_STORE_PENDING_END',
    storeUnreadAlert: 'PROCESS_STORE_UNREAD_ALERT',
    restorePendingEnds: 'PROCESS_RESTORE_PENDING_ENDS',
    undoProcessDeletion: 'PROCESS_UNDO_PROCESS_DELETION',
    clearAllProcesses: 'PROCESS_CLEAR_ALL_PROCESSES',
    clearAllProcessesSuccess: 'PROCESS_CLEAR_ALL_PROCESSES_SUCCESS',
    clearAllProcessesFailed: 'PROCESS_CLEAR_ALL_PROCESSES_FAILED',
    clearDeletedProcesses: 'PROCESS_CLEAR_DELETED_PROCESSES',
    setCooksEnding: 'PROCESS_SET_COOKS_ENDING',
    updateUniqueProcess: 'PROCESS_UPDATE_UNIQUE_PROCESS',
    updatePendingCookChange: 'PROCESS_UPDATE_PENDING_COOK_CHANGE',
    notify: 'PROCESS_NOTIFY',
    checkNotificationsForThermometer: 'PROCESS_CHECK_NOTIFICATIONS_FOR_THERMOMETER',
    addProcessInstructions: 'PROCESS_ADD_PROCESS_INSTRUCTIONS',
    updateProcessInstructions: 'PROCESS_UPDATE_PROCESS_INSTRUCTIONS',
    deleteProcessInstructions: 'PROCESS_DELETE_PROCESS_INSTRUCTIONS',
    clearFinishedProcessesInstructions: 'PROCESS_CLEAR_FINISHED_PROCESSES_INSTRUCTIONS',
    retrieveSingleProcessInstructions: 'PROCESS_RETRIEVE_SINGLE_PROCESS_INSTRUCTIONS',
    retrieveSingleProcessInstructionsSuccess: 'PROCESS_RETRIEVE_SINGLE_PROCESS_INSTRUCTIONS_SUCCESS',
    retrieveSingleProcessInstructionsFailed: 'PROCESS_RETRIEVE_SINGLE_PROCESS_INSTRUCTIONS_FAILED',
    getGraphData: 'PROCESS_GET_GRAPH_DATA',
    getGraphDataSuccess: 'PROCESS_GET_GRAPH_DATA_SUCCESS',
    getGraphDataFailed: 'PROCESS_GET_GRAPH_DATA_FAILED',
    addSessionDetail: 'PROCESS_ADD_SESSION_DETAIL',
    getSessionDetail: 'PROCESS_GET_SESSION_DETAIL',
    updateSessionDetail: 'PROCESS_UPDATE_SESSION_DETAIL',
    removeSessionDetail: 'PROCESS_REMOVE_SESSION_DETAIL',
    clearSessionDetails: 'PROCESS_CLEAR_SESSION_DETAILS',
    cleanOldSessionDetail: 'PROCESS_CLEAN_OLD_SESSION_DETAIL',
    startSessionLiveActivity: 'PROCESS_START_SESSION_LIVE_ACTIVITY',
    stopSessionLiveActivity: 'PROCESS_STOP_LIVE_ACTIVITY',
    updateDismissedLiveActivities: 'PROCESS_UPDATE_DISMISSED_LIVE_ACTIVITIES',
  });
});

test('an update changes only its own cook and never creates one', () => {
  const [drop, rise] = [{ notification_id: 'drop' }, { notification_id: 'rise' }];
  start({
    roast: { createdAt: 1, liveActivityId: 'island', session_notifications: [drop, rise] },
    fish: { createdAt: 2 },
  });
  const before = slice();
  const process = { liveActivityId: undefined, session_notifications: [rise] };
  app.dispatch(actions.updateUniqueProcess({ sessionId: 'roast', process }));
  expect(slice().uniqueProcesses.roast).toEqual({ createdAt: 1, session_notifications: [rise] });
  expect(slice().uniqueProcesses.fish).toBe(before.uniqueProcesses.fish);
  expect(slice().sessionDetails).toBe(before.sessionDetails);
  // A repeated list of rules must stay the same object, because views compare it by identity. Hubs repeat the rules
  // with each reading.
  const known = slice().uniqueProcesses.roast?.session_notifications;
  const repeated = { createdAt: 3, session_notifications: structuredClone([rise]) };
  app.dispatch(actions.updateUniqueProcess({ sessionId: 'roast', process: repeated }));
  expect(slice().uniqueProcesses.roast).toEqual({ createdAt: 3, session_notifications: [rise] });
  expect(slice().uniqueProcesses.roast?.session_notifications).toBe(known);

  const updated = slice();
  app.dispatch(actions.updateUniqueProcess({ sessionId: 'over', process }));
  app.dispatch(actions.updateUniqueProcess({ sessionId: 'fish', process: { createdAt: 2 } }));
  expect(slice()).toBe(updated);
});

test('after a restart, a recipe whose cook ended before that continues where the user left it', () => {
  const timers = [{ id: 'rest', stepNumber: 5 }] as GuidedCookingV2Timer[];
  const cooking: DocumentCook = {
    engine: DOCUMENT_ENGINE,
    guidedId: 'stew',
    inSession: true,
    stepNumber: 4,
  };
  start({ stew: { ...cooking, inSession: false } });
  app.dispatch(actions.storePendingEnd({ sessionId: 'stew', process: cooking }));
  const since: DocumentCook = { stepNumber: 5, timers };
  app.dispatch(actions.updateUniqueProcess({ sessionId: 'stew', process: since }));
  app.dispatch(actions.restorePendingEnds());
  expect(slice()).toMatchObject({ uniqueProcesses: { stew: { ...cooking, ...since } }, unsettled: {} });
});

test('a second start replaces the whole cook', () => {
  start({ roast: { createdAt: 1, liveActivityId: 'island' } });
  start({ roast: { createdAt: 5 } });
  expect(slice().uniqueProcesses).toEqual({ roast: { createdAt: 5 } });
});

test('a cook that the user ended is listed once, by its id as a string', () => {
  start({ 123456789: { deviceId: 'cooker' }, roast: { deviceId: 'hub' } });
  app.dispatch(actions.removeProcess({ sessionId: 'roast' }));
  expect(slice().loading).toBe(true);
  app.dispatch(actions.removeProcessSuccess({ sessionId: 'roast', userIntended: false }));
  for (const sessionId of [123456789, '123456789', 'never followed']) {
    app.dispatch(actions.removeProcessSuccess({ sessionId, userIntended: true }));
  }
  expect(slice()).toMatchObject({
    loading: false,
    uniqueProcesses: {},
    deletedProcesses: ['123456789', 'never followed'],
  });
  app.dispatch(actions.clearDeletedProcesses());
  expect(slice().deletedProcesses).toEqual([]);
});

test('a graph is kept while it is requested again, and the service’s `data` field is ignored', () => {
  const request = { sessionId: 'roast', startTime: '', endTime: '' };
  const graphData = { internal_temp: [70, 71], data: 'of the service' };
  app.dispatch(actions.getGraphDataSuccess({ sessionId: 'roast', graphData }));
  const loaded = { internal_temp: [70, 71], data: {}, loading: false, error: null };
  expect(select.graphDataSelector(app.getState(), request)).toEqual(loaded);

  app.dispatch(actions.getGraphData(request));
  expect(slice().graphDataById.roast).toEqual({ ...graphData, data: null, loading: true, error: null });
  const error = { code: 500, message: 'down' };
  app.dispatch(actions.getGraphDataFailed({ sessionId: 'roast', error }));
  expect(slice().graphDataById.roast).toEqual({ ...graphData, data: null, loading: false, error });
});

test.each([
  ['texts', (cook: number) => `cook ${cook}`],
  // Objects sort keys that are numbers by size, and older hubs use numbers as ids.
  ['numbers', (cook: number) => String(900_000_000 - cook)],
])('with %s as ids, keeps the graphs of all running cooks and of the latest past ones', (_, idOf) => {
  start({ roast: { deviceId: 'hub' } });
  const request = (sessionId: string) => app.dispatch(actions.getGraphData({ sessionId, endTime: '' }));
  const loadGraph = (sessionId: string) => {
    request(sessionId);
    app.dispatch(actions.getGraphDataSuccess({ sessionId, graphData: { internal_temp: [70] } }));
  };
  const [first, second] = [idOf(100), idOf(101)];
  for (const sessionId of ['roast', first, second]) loadGraph(sessionId);
  for (let cook = 1; cook < 10; cook += 1) {
    loadGraph(idOf(cook));
    loadGraph(first);
  }
  const storedIds = Object.keys(slice().graphDataById);
  expect(storedIds).toHaveLength(11);
  expect(storedIds).toEqual(expect.arrayContaining(['roast', first, idOf(1), idOf(9)]));
  request(idOf(102));
  expect(slice().graphDataById[idOf(102)]).toMatchObject({ loading: true });
});

test('an update creates missing instructions and details, and can’t change a detail’s session id', () => {
  const sessionId = 'roast';
  const instruct = (processInstructions: object) =>
    app.dispatch(actions.updateProcessInstructions({ sessionId, processInstructions }));
  instruct({ resultNodeId: 'beef' });
  instruct({ checkedSteps: { salt: true } });
  expect(slice().uniqueProcessesInstructions).toEqual({
    roast: { resultNodeId: 'beef', checkedSteps: { salt: true } },
  });

  app.dispatch(actions.updateSessionDetail({ sessionId, session: { restTime: 5, sessionId: 'other' } }));
  app.dispatch(actions.updateSessionDetail({ sessionId, session: { fetchData: true } }));
  expect(slice().sessionDetails).toEqual({ roast: { sessionId, restTime: 5, fetchData: true } });
  app.dispatch(actions.addSessionDetail({ sessionId, session: { targetTemp: 140 } }));
  expect(slice().sessionDetails).toEqual({ roast: { sessionId, targetTemp: 140 } });

  app.dispatch(actions.resetProcesses());
  expect(slice()).toMatchObject({ uniqueProcessesInstructions: {}, sessionDetails: {} });
});

test.each<[string, string | undefined, boolean]>([
  ['2 days and 23 hours old', '2026-06-12T13:00:00.000Z', true],
  ['3 days old', '2026-06-12T12:00:00.000Z', false],
  ['dated tomorrow', '2026-06-16T12:00:00.000Z', true],
  ['undated', undefined, false],
  ['unreadable', 'yesterday', false],
])('deletes old session details: one that is %s', (_age, createdAt, stays) => {
  vi.useFakeTimers({ now: Date.parse('2026-06-15T12:00:00.000Z') });
  app.dispatch(actions.addSessionDetail({ sessionId: 'roast', session: { createdAt } }));
  const before = slice();
  app.dispatch(actions.cleanOldSessionDetail());
  expect('roast' in slice().sessionDetails).toBe(stays);
  if (stays) expect(slice()).toBe(before);
});

test('the age of a detail uses local time: 3 days are 71 hours in spring and 73 in autumn', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const isKept = (createdAt: string, now: string) => {
    vi.useFakeTimers({ now: new Date(now) });
    app.dispatch(actions.addSessionDetail({ sessionId: 'roast', session: { createdAt } }));
    app.dispatch(actions.cleanOldSessionDetail());
    return 'roast' in slice().sessionDetails;
  };
  expect(isKept('2026-03-06T17:00:00.000Z', '2026-03-09T16:00:00.000Z')).toBe(false);
  expect(isKept('2026-10-30T16:00:00.000Z', '2026-11-02T16:30:00.000Z')).toBe(true);
  expect(isKept('2026-10-30T16:00:00.000Z', '2026-11-02T17:00:00.000Z')).toBe(false);
});

test('a hub is represented by its first cook: number ids come first, then the order in which the cooks started', () => {
  expect(select.isInProgressSelector(app.getState())).toBe(false);
  start({
    zucchini: { deviceId: 'hub', probe_address: 'b', operating_warning: 11 },
    apple: { deviceId: 'hub', probe_address: 'a' },
    oven: { deviceId: 'oven' },
  });
  const state = app.getState();
  expect(select.processSessionIdSelector(state, { deviceId: 'hub' })).toBe('zucchini');
  expect(select.processByDeviceIdSelector(state, { deviceId: 'oven' })).toEqual({ deviceId: 'oven' });
  expect(select.operatingWarningByProbeAddressSelector(state, { probeAddress: 'b' })).toBe(11);
  expect(select.hasProcessSelector(state, { deviceId: 'other' })).toBe(false);
  expect(select.hasProcessSelector(state, { deviceId: undefined })).toBe(false);
  expect(select.isInProgressSelector(state)).toBe(true);

  start({ 987654321: { deviceId: 'hub' } });
  expect(select.sessionIdSelector(app.getState(), { deviceId: 'hub' })).toBe('987654321');
});

test('the data of an oven’s cook comes from its first cooking session', () => {
  const methods = [{ method_id: 'bake', cooking_method: 'METHOD_BAKE' }];
  const cook = {
    settings: { cooking_methods: methods },
    method_id: 'bake',
    state_reason: 23,
    local_ack_timer: 60,
  };
  start({
    toast: {
      applianceSession: { state: 'APPL_STATE_COOKING' },
      cookingSessions: [cook, { method_id: 'warm' }],
    },
  });
  const read = [
    select.applianceStateSelector,
    select.cookingMethodsSelector,
    select.currentMethodIdSelector,
    select.stateReasonSelector,
    select.localAckTimerSelector,
  ];
  expect(read.map((selector) => selector(app.getState(), { processId: 'toast' }))).toEqual([
    'APPL_STATE_COOKING',
    methods,
    'bake',
    23,
    60,
  ]);
  expect(read.map((selector) => selector(app.getState(), { processId: '' }))).toEqual(
    Array(5).fill(undefined),
  );
});

test('a probe shows its newest session detail', () => {
  const add = (sessionId: string, session: object) =>
    app.dispatch(actions.addSessionDetail({ sessionId, session }));
  add('undated', { subDeviceId: 'a' });
  add('newer', { subDeviceId: 'a', createdAt: '2026-06-15T12:00:00.000Z' });
  add('as new', { subDeviceId: 'a', createdAt: '2026-06-15T12:00:00.000Z' });
  add('older', { subDeviceId: 'a', createdAt: '2026-06-14T12:00:00.000Z' });
  add('other', { subDeviceId: 'b', createdAt: '2026-06-16T12:00:00.000Z' });
  const newestOf = (subDeviceId?: string) =>
    select.sessionDetailByDeviceIdSelector(app.getState(), { subDeviceId })?.sessionId;
  expect(['a', 'b', 'c', undefined].map(newestOf)).toEqual(['newer', 'other', undefined, undefined]);
});

test('error drawers are for ovens and hubs; for recipes, the recipe’s model counts', () => {
  start({
    cooker: { model_number: 'TP21-6-WIFI', type: 0 },
    oven: { model_number: 'TV11', type: 2 },
    hub: { model_number: 'TV12-3C-HUB', type: 1 },
    guided: { deviceUsed: 'TV11', type: 3 },
    'guided on a cooker': { deviceUsed: 'TP21-6-WIFI', model_number: 'TV11', type: 3 },
    'guided elsewhere': { model_number: 'TV12-3C-HUB', type: 3 },
    unknown: {},
  });
  const { oven, hub, guided, 'guided elsewhere': elsewhere } = slice().uniqueProcesses;
  const processes = select.errorDrawerProcessesSelector(app.getState());
  expect(processes).toEqual([oven, hub, guided, elsewhere]);
  app.dispatch(actions.clearSessionDetails());
  expect(select.errorDrawerProcessesSelector(app.getState())).toBe(processes);
});
