/*
 * Plays whole cooks from the start command to the end, and compares what the app's store holds
 * with what the appliances report. openKitchen signs a user in and assigns the appliances to them,
 * and its launch starts the app. Launching again after kill imitates a restart, because the
 * browser's storage and the cloud outlive the app. The tests send commands through the store, act
 * on the appliances directly where a person would press a button, and then wait, since commands
 * and reports arrive asynchronously.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { createPersistor } from '@/app/store/persistence';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { iotSession } from '@/devices/iot/session';
import { wifiRootSaga } from '@/devices/iot/wifiRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { historySaga } from '@/history/historySaga';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import { splash } from '@/platform/splash';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { slices } from '@/state/slices';
import { userClientActionCreators } from '@/state/userClient/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { COOKER, HUB, OVEN } from '../../../simulator/services/appliances';
import { historyOf } from '../../../simulator/services/userActivity';
import { cookCommandSaga } from './commands/cookCommandSaga';
import { getSmartCookerCookPayload } from './cookerCook';
import { processRootSaga } from './tracking/processRootSaga';

// Runs the app's real sagas and cloud connection with a simulated cloud, and cooks on three simulated appliances.

const identity = vi.hoisted(() => ({ refreshToken: vi.fn() }));
// Vitest moves this call above the imports, so `identity` has to come from vi.hoisted. An ordinary
// constant wouldn't be initialised yet when the factory needs it.
vi.mock('@/platform/identity', () => ({ authService: identity }));

beforeEach(() => {
  splash.hide();
  // Vitest runs the returned function after each test. Without it, cooks saved by one test would
  // be restored by the first launch of the next.
  return () => browserStorage.clear();
});

/**
 * Returns the simulated appliances themselves, so that a test can press their buttons and read
 * their state without going through the app.
 */
async function openKitchen() {
  const { cloud, user, issueToken, createSession } = await startSignedInCloud();
  identity.refreshToken.mockImplementation(async () => ({ token: issueToken() }));
  const assignAppliance = <Appliance>(id: string) => cloud.kitchen.assignOwner(id, user.user_id) as Appliance;
  const hub = assignAppliance<Hub>(HUB);
  const appliances = { hub, oven: assignAppliance<Oven>(OVEN), cooker: assignAppliance<Cooker>(COOKER) };

  /** Starts the app, for the first time or after it was killed. */
  async function launch() {
    // This state contains no cooks. Those that a second launch shows must come from the storage or
    // from the appliances.
    const app = startTestStore({
      families: [wifiRootSaga, processRootSaga, cookCommandSaga, deviceCommandSaga, historySaga],
      state: {
        Auth: { user: createSession() },
        UserClient: { clientId: 'phone' },
        Device: {
          uniqueDevices: {
            [HUB]: { category_id: '3', device: { model_number: 'TV12-4D-HUB', manifest_version: '1.2.0' } },
            [COOKER]: { category_id: '2', is_wifi_required: true, device: { model_number: 'TP21-6-WIFI' } },
            [OVEN]: { category_id: '4', is_wifi_required: true, device: { model_number: 'TV11' } },
          },
        },
      },
    });
    // The restart test depends on this: it saves the store's slices to the storage and restores
    // them from there at the next launch.
    const persistor = createPersistor(app.store, slices);
    persistor.persist();
    const cooks = () => app.getState().Process.uniqueProcesses;
    // Read before the connection to the cloud is started, so it holds only the cooks that the
    // storage gave back.
    const stored = cooks();
    app.dispatch(wifiActionCreators.connectClient({ isFirstLaunch: true }));
    app.dispatch(processActionCreators.clearFinishedProcessesInstructions());
    const isReady = () => app.actions.some(({ type }) => type === 'WIFI_CHECK_ALL_DEVICES_STATUS_SUCCESS');
    await vi.waitUntil(isReady);
    return {
      ...app,
      cooks,
      stored,
      // Resolves to an object with the `sessionId`, under which the cook appears in `cooks()`.
      start: (deviceId: string, data: Record<string, unknown>) =>
        app.dispatch(deviceActionCreators.startCookPromise({ deviceId, data })),
      // The order matters: pending changes are written to the storage first, then the app stops.
      // The cloud session belongs to a module and not to the store, so it has to be signed out
      // separately.
      kill() {
        persistor.flush();
        app.stop();
        return iotSession.signOut();
      },
    };
  }
  // The first probe goes into a steak on the grill, so that a roast started with its address has a
  // temperature to report.
  const steak = hub.probes[0]?.address ?? '';
  hub.handle({ probe: steak, food: 'steak', place: 'grill' });
  return { cloud, ...appliances, steak, launch };
}

const roast = (probe_address: string) => ({
  probe_address,
  target_temp: 135,
  cooking_category: COOKING_CATEGORY.MANUAL,
  cooking_state_notifications: [
    { notification_id: 'off', notification_category: 0, condition: { internal_temp: { gte: 135 } } },
  ],
});

const pie = {
  type: 'MANUAL',
  cooking_methods: [
    { method_id: 'one', cooking_method: 'METHOD_BAKE', cooking_time: 1800, target_cavity_temp: 350 },
  ],
};

test('three cooks and their remaining times are restored after the app was killed', async () => {
  const { launch, hub, oven, cooker, cloud, steak } = await openKitchen();
  const first = await launch();
  const state = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 3600, keep_warm: 0 };
  const stew = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  const [{ sessionId: roastId }, { sessionId: pieId }, { sessionId: stewId }] = await Promise.all([
    first.start(HUB, roast(steak)),
    first.start(OVEN, pie),
    first.start(COOKER, stew),
  ]);
  const ids = [roastId, pieId, stewId].sort();
  // The app must know the oven's cook before Start is pressed on the oven.
  await vi.waitUntil(() => first.cooks()[pieId]);
  // The cooker and the oven have only received their cooks so far. Pressing Start on them stands
  // for the user in the kitchen.
  cooker.pressStart();
  oven.handle({ press: 'start' });
  await vi.waitFor(() => expect(Object.keys(first.cooks()).sort()).toEqual(ids));
  // The oven's cook enters the history when Start is pressed on the oven.
  const createHistoryEntry = (session_id: string | undefined) => ({
    type: COOKING_CATEGORY.MANUAL,
    data: { session_id },
  });
  // The arrays must have the same length, so this also checks that the stew isn't in the history
  // yet.
  await vi.waitFor(() =>
    expect(historyOf(cloud).all()).toMatchObject([createHistoryEntry(roastId), createHistoryEntry(pieId)]),
  );
  await first.kill();
  // Ten minutes pass while the app is closed. The times it saved are now outdated, so the
  // comparison below succeeds only with fresh reports.
  cloud.kitchen.pass(600);

  const second = await launch();
  expect(Object.keys(second.stored).sort()).toEqual(ids);
  await vi.waitFor(() => {
    // The app keeps the remaining time in a different place for each appliance: in the cook
    // itself, in the first of its cooking sessions, or in the device's state.
    const shown = {
      roast: second.cooks()[roastId]?.remaining_cooking_time,
      pie: second.cooks()[pieId]?.cookingSessions?.[0]?.remaining_cooking_time,
      stew: second.getState().Device.uniqueDevices[COOKER]?.state?.state_remaining_time,
    };
    // A precision of -1 allows a difference of less than 5 seconds, as the clocks go on between
    // the report and the comparison.
    const near = (seconds: unknown) => expect.closeTo(Number(seconds), -1);
    expect(shown).toEqual({
      roast: near(hub.reportSessions()[0]?.remaining_cooking_time),
      pie: near(oven.cook?.report(oven.cavity).remaining_cooking_time),
      stew: near(cooker.reportState().state_remaining_time),
    });
  });

  // The roast is ended at the hub, which then has no cooks.
  hub.take('cancel-session', { session_id: '*' }, () => {});
  await vi.waitUntil(() => !second.cooks()[roastId]);
  // The `*` ends all sessions of the hub, but must not touch the cooks of the oven and the cooker.
  expect(Object.keys(second.cooks()).sort()).toEqual([pieId, stewId].sort());

  // The user leaves the account, which ends all cooks.
  second.dispatch(processActionCreators.clearAllProcesses());
  await vi.waitFor(() => expect(second.cooks()).toEqual({}));
  // The appliances show the end differently: the oven has no cook any more, while the cooker keeps
  // its cook object with the session ID 0.
  expect([oven.cook, cooker.cook.session_id]).toEqual([undefined, 0]);
});

test('a cook reappears if its appliance refuses to end it', async () => {
  const { launch, hub, steak } = await openKitchen();
  const { start, dispatch, cooks, getState } = await launch();
  const { sessionId } = await start(HUB, roast(steak));
  await vi.waitUntil(() => cooks()[sessionId]?.internal_temp);
  // Remembered to prove later that the old cook came back, and not a new one with a new start.
  const { createdAt } = cooks()[sessionId] ?? {};

  const end = processActionCreators.endCook({ deviceId: HUB, sessionId });
  hub.nextCommand = 'refused';
  dispatch(end);
  // Checked without waiting: the cook disappears at once, before the hub has answered.
  expect(cooks()).toEqual({});
  await vi.waitFor(() => expect(toasts.getShown()?.text1).toBe('Command Failed'));
  expect(cooks()[sessionId]).toMatchObject({ createdAt, target_temp: 135 });
  expect(getState().Device.recordedData[sessionId]?.startedBy).toBe('phone');
  // After the refusal, the cook must not remain listed as deleted either.
  expect(getState().Process.deletedProcesses).toEqual([]);

  // The refusal applied to one command only, so the same action succeeds now.
  dispatch(end);
  await vi.waitUntil(() => hub.sessions.length === 0);
  expect(cooks()).toEqual({});
  // The message about the failure must disappear now, not only after its usual ten seconds.
  await vi.waitFor(() => expect(toasts.getShown()).toBeUndefined(), 5000);
});

test('a probe can be removed from its hub right after its cook was ended', async () => {
  const { launch, hub, steak } = await openKitchen();
  const { start, dispatch, cooks } = await launch();
  const { sessionId } = await start(HUB, roast(steak));
  await vi.waitUntil(() => cooks()[sessionId]);
  dispatch(processActionCreators.endCook({ deviceId: HUB, sessionId }));
  const command = { command: 'deregister-probe', data: { address: steak }, version: 'v2' } as const;
  // Sent without waiting for the cook's end, so the two commands follow each other directly. The
  // probe must still be released, and the hub must have no session left.
  dispatch(deviceActionCreators.deviceSetCommand({ deviceId: HUB, ...command }));
  await vi.waitFor(() => expect(hub.probes[0]?.isRegistered).toBe(false));
  expect([hub.sessions, cooks()]).toEqual([[], {}]);
});

test('cooks started before the cloud knows the phone get its notification key later', async () => {
  const { launch, hub, oven, cooker, steak } = await openKitchen();
  const { start, dispatch, cooks, getState } = await launch();
  // The launch sets the ID `phone`, so it is emptied here, before any cook starts.
  dispatch(userClientActionCreators.setClientId(''));
  const state = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 3600, keep_warm: 0 };
  const stew = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  const { sessionId } = await start(HUB, roast(steak));
  await start(OVEN, pie);
  await start(COOKER, stew);
  cooker.pressStart();
  await vi.waitFor(() => expect(Object.keys(cooks())).toHaveLength(3));
  const keys = () => [
    hub.sessions[0]?.settings.notification_key,
    oven.cook?.run.settings.notification_key,
    cooker.cook.notification_key,
  ];
  // The cooks run without a key at first. This makes sure that the keys below come from the later
  // ID.
  expect(keys()).toEqual([undefined, undefined, undefined]);

  dispatch(userClientActionCreators.setClientId('late'));
  // A single change of the ID must reach all three appliances. The key is the ID after `client:`.
  await vi.waitFor(() => expect(keys()).toEqual(['client:late', 'client:late', 'client:late']));
  const { startedBy } = getState().Device.recordedData[sessionId] ?? {};
  expect(startedBy).toBe('late');
});

// The food is at 55 and was to come off at 170, with the alert at 120, which is 65 of 115 degrees
// along the way. The same share of the 55 degrees up to the new 110 is about 31, which gives 86.
// With a new target of 50, the food is already past it and only the removal remains.
test.each([
  ['comes earlier, too', 110, [expect.closeTo(86, 0), 110]],
  ['is dropped if it would come after the removal', 50, [50]],
])(
  'if the food is to come off the heat earlier, the alert to turn it %s',
  async (_, targetTemp, expected) => {
    const { launch, hub, steak } = await openKitchen();
    const { start, dispatch, cooks } = await launch();
    const at = (notification_id: string, notification_category: number, gte: number) => ({
      notification_id,
      notification_category,
      condition: { internal_temp: { gte } },
    });
    const rules = [{ ...at('flip', 1, 120), trigger_start: 10 }, at('off', 0, 170)];
    const { sessionId } = await start(HUB, { ...roast(steak), cooking_state_notifications: rules });
    await vi.waitUntil(() => cooks()[sessionId]?.cooking_state_notifications);
    // Sets the current temperature in the store by hand, because the expected 86 is calculated
    // from exactly 55.
    dispatch(deviceActionCreators.registerRecordedData({ id: sessionId, data: { internal_temp: 55 } }));

    const change = { removeTemp: targetTemp };
    dispatch(deviceActionCreators.changeHubCook({ deviceId: HUB, sessionId, change }));
    // Reads the rules that the hub holds, not the app's copy. Rules without a temperature
    // condition are skipped.
    const temperatures = () =>
      hub.sessions[0]?.rules.rules.flatMap(({ condition }) => condition?.internal_temp?.gte ?? []);
    await vi.waitFor(() => expect(temperatures()).toEqual(expected));
  },
);
