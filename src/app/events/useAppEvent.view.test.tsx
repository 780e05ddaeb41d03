/*
 * Mounts the hook in a real React root over a test store and compares the types of the dispatched
 * actions. startApp returns `report`, which moves the app to the foreground or background and
 * lists what that move dispatched synchronously. Fake timers let the tests spend a minute or an
 * hour in the background without waiting.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { providePermissionDialogCheck } from '@/platform/appState/useAppStateChanged';
import { phoneModel } from '@/platform/phoneModel';
import { checkRequestingPermissions, requestNotifications } from '@/state/app/permissionRequests';
import { setAppInForeground } from '@/testing/setAppInForeground';
import { startTestStore } from '@/testing/testStore';
import { useAppEvent } from './useAppEvent';

// Set for the whole file, which is why APP_CHECK_BLUETOOTH_REQUIREMENTS appears in the expected
// lists.
phoneModel.scanAndConnectRequired = true;

const LAUNCH = [
  'PROCESS_RESTORE_PENDING_ENDS',
  'SYNC_USER_DEVICES',
  'WIFI_CONNECT_CLIENT',
  'APP_CHECK_BLUETOOTH_REQUIREMENTS',
  'APP_LOAD_DEVICE_INFO',
  'APP_REQUEST_NOTIFICATION_PERMISSION',
  'DEVICE_CHECK_FOR_UPDATE_FOR_ALL',
  'PROCESS_CLEAR_FINISHED_PROCESSES_INSTRUCTIONS',
  'NOTIFICATION_GET_COUNT',
  'RETRIEVE_FEATURE_COMPATIBILITIES',
  'HANDLE_USER_CLIENTS',
  'PROCESS_CLEAN_OLD_SESSION_DETAIL',
  'WIFI_RESET_EXCLUSION_STATE',
  'PROCESS_UPDATE_DISMISSED_LIVE_ACTIVITIES',
];

beforeEach(() => {
  // React expects this flag wherever `act` is used and warns without it.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  // Vitest runs a function returned from beforeEach as the cleanup after each test.
  return () => vi.useRealTimers();
});

function View() {
  useAppEvent();
  return null;
}

/** Starts the app on an Android phone with a signed-in user. */
async function startApp() {
  const app = startTestStore({ state: { Auth: { user: { user_id: 'u1', email: 'ann@example.com' } } } });
  // Gives the app state hook the check for open permission requests, on which both dialog tests
  // rely.
  providePermissionDialogCheck(checkRequestingPermissions);
  setAppInForeground(true);
  const root = createRoot(document.createElement('div'));
  // Unmounting runs the cleanup of the effects, so a listener of one test doesn't react in the
  // next.
  onTestFinished(() => act(async () => root.unmount()));
  await act(async () => root.render(<View />));
  const report = (state: 'active' | 'background') => {
    // Empties the array in place because the store records into this same array. Earlier actions,
    // such as those of the start, drop out of the report.
    app.actions.length = 0;
    setAppInForeground(state === 'active');
    return app.actions.map(({ type }) => type);
  };
  return { ...app, report };
}

test('the app dispatches its start actions in a fixed order', async () => {
  const { actions } = await startApp();
  expect(actions.map(({ type }) => type)).toEqual(LAUNCH);
  expect(actions.find(({ type }) => type === 'WIFI_CONNECT_CLIENT')?.payload).toEqual({
    isFirstLaunch: true,
  });
});

test("opening and closing a permission dialog doesn't count as leaving the app: the scan continues and no sync starts", async () => {
  const { report } = await startApp();
  requestNotifications(['alert']);
  expect(report('background')).toEqual([]);
  vi.advanceTimersByTime(59_000);
  expect(report('active')).toEqual(['APP_CLEAR_REQUESTING_PERMISSIONS']);
  // The request is over by now, so the same move that dispatched nothing before has its usual
  // effect.
  expect(report('background')).toEqual([
    'BLUETOOTH_STOP_SCAN',
    'BLUETOOTH_STOP_RECONNECT',
    'BLUETOOTH_RECONNECT_FOR_ALL',
  ]);
});

test('leaving the app during a permission dialog still causes a sync on return', async () => {
  const { report } = await startApp();
  requestNotifications(['alert']);
  report('background');
  vi.advanceTimersByTime(3_600_000);
  // Twelve actions: one ends the request, one checks the requirements, four come from reconnect
  // and six from catchUp.
  expect(report('active')).toEqual([
    'APP_CLEAR_REQUESTING_PERMISSIONS',
    'APP_CHECK_BLUETOOTH_REQUIREMENTS',
    'BLUETOOTH_RECONNECT_FOR_ALL',
    'APP_REQUEST_NOTIFICATION_PERMISSION',
    'WIFI_CHECK_ALL_DEVICES_STATUS',
    'WIFI_CONNECT_IOT_CONNECTION',
    'SYNC_USER_DEVICES',
    'DEVICE_CHECK_FOR_UPDATE_FOR_ALL',
    'NOTIFICATION_GET_COUNT',
    'PROCESS_CLEAR_DELETED_PROCESSES',
    'PROCESS_UPDATE_DISMISSED_LIVE_ACTIVITIES',
    'WIFI_RESET_EXCLUSION_STATE',
  ]);
});
