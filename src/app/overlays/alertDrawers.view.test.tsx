/*
 * Tests the alert drawers in a browser, with a test store, the alert saga and the modal host.
 * `Kitchen` starts the app from a scene: a cook in the state, an alert to dispatch, or a function
 * that opens a dialog or changes a device. The tests then dispatch reports through the shared
 * variable `app` and check which headings are visible and how many dialogs are listed. A test must
 * therefore render a Kitchen before it uses `app` or a helper such as `update` or `report`. The
 * gallery shows the same scenes.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { COOKING_METHOD, LID_STATUS, OPERATING_STATE, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { wait } from '@/base/wait';
import { globalErrorRootSaga } from '@/devices/alerts/queue/globalErrorRootSaga';
import { markAbandonedCookDone } from '@/devices/cooks/ovenEnd';
import { navigationRef } from '@/navigation/navigationService';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import type { slices } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';
import { closeDialogs, preloadDialogs } from '@/testing/DialogStage';
import { enableDoublePressFilter } from '@/testing/doublePresses';
import { testGallery } from '@/testing/gallery';
import { holdTimers, skipNextTimer } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import GlobalError from './GlobalError';
import ProcessErrorDrawers from './ProcessErrorDrawers';

// Load the dialogs first, so that loading doesn't count towards a test's timeout.
await preloadDialogs(
  'GlobalErrorDrawer',
  'LocalAckRequiredDrawer',
  'ProbeWarningDrawer',
  'SelectDeviceDrawer',
);

// Dialogs only open when the navigation is ready. This test has none, so pretend that it is.
vi.spyOn(navigationRef, 'isReady').mockReturnValue(true);

/**
 * Each appliance starts connected. A test that needs a lost connection dispatches
 * `is_wifi_connected: 0` itself.
 */
const appliance = (device_id: string, category_id: string, model_number: string, device_name: string) => ({
  device_id,
  category_id,
  is_wifi_connected: 1,
  device: { model_number, device_name },
});
const uniqueDevices = {
  oven: appliance('oven', '4', 'TV11', 'Four du chalet'),
  oven2: appliance('oven2', '4', 'TV11', 'Four de la maison'),
  cooker: appliance('cooker', '2', 'TP21-6-WIFI', 'Cuiseur'),
  hub: appliance('hub', '3', 'TV12-4D-HUB', 'Base'),
};
/**
 * The number 2 is what the drawers show: the titles expected below speak of "Sonde 2", although
 * the address is 'a'.
 */
const probes = { a: { address: 'a', name: 'Rôti', number: 2, tip1_temp: 90, tip2_temp: 90, tip3_temp: 90 } };

interface Scene {
  cook?: CookProcess;
  alert?: GlobalErrorRequest;
  /**
   * Runs in an effect, after the alert of the same scene was dispatched.
   */
  open?: () => unknown;
}

/**
 * The cook is stored under the session id 'cook', which `update` relies on. A scene without a cook
 * starts with no processes at all.
 */
const openApp = ({ cook }: Scene) =>
  startTestStore<typeof slices>({
    state: {
      Device: { uniqueDevices, accessories: { probes } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Network: { netInfo: { type: 'wifi', isInternetReachable: true } },
      Process: { uniqueProcesses: cook ? { cook: { sessionId: 'cook', ...cook } } : {} },
    },
    families: [globalErrorRootSaga],
  });
/**
 * Holds the app of the Kitchen that was mounted last. The helpers read it at the time of the call,
 * so they follow when a new Kitchen replaces it.
 */
let app: ReturnType<typeof openApp>;

function Kitchen({ alert, open, ...scene }: Scene): ReactNode {
  // The store is created in the state initializer, so a later render of the same Kitchen keeps it,
  // while a new mount starts another one.
  const [{ store }] = useState(() => {
    app = openApp(scene);
    return app;
  });
  // React runs the effects of children first, so the alert components and the modal host are
  // already mounted when the alert is dispatched. `alert` and `open` must remain the same objects
  // between renders, or both would run again.
  useEffect(() => {
    if (alert) store.dispatch(globalErrorActionCreators.processErrorMessage(alert));
    open?.();
  }, [store, alert, open]);
  return (
    <Provider store={store}>
      <GlobalError />
      <ProcessErrorDrawers />
      <ModalHost components={modalPortalComponents}>
        <View style={{ flex: 1 }} />
      </ModalHost>
    </Provider>
  );
}

let rerenderKitchen = () => {};
/**
 * Changing the key from 1 to 2 unmounts the whole Kitchen and mounts a new one, with its own store
 * but the same scene.
 */
function RerenderedKitchen(scene: Scene): ReactNode {
  const [start, setStart] = useState(1);
  rerenderKitchen = () => setStart(start + 1);
  return <Kitchen key={start} {...scene} />;
}

/**
 * The fields of `session` come last and replace the defaults. The merge is shallow: a session with
 * `settings: {}` has no probe at all, rather than probe 'a'.
 */
const ovenCook = (session: object): Scene => ({
  cook: {
    deviceId: 'oven',
    model_number: 'TV11',
    timestamp: Date.now(),
    cookingSessions: [
      {
        state: 'SESSION_STATE_COOKING',
        state_remaining_time: 605,
        settings: { probe: { probe_address: 'a' } },
        ...session,
      },
    ],
  },
});
const scenes: Record<string, Scene> = {
  localAck: ovenCook({ operating_warning: 17, local_ack_timer: 119 }),
  stoppedHeater: ovenCook({ operating_error: 8 }),
  alert: { alert: { code: 'ow_15', deviceId: 'hub', probeAddress: 'a' } },
  howToFix: {
    open: () => modalPortal.show('ProbeWarningDrawer', { probeAddress: 'a', type: 'insertion' }),
  },
  selectDevice: {
    open: () =>
      modalPortal.show('SelectDeviceDrawer', {
        modelNumber: 'TV11',
        selectedDeviceId: 'oven2',
        showProbeLimitWarning: true,
        onDeviceSelected: () => undefined,
      }),
  },
  offline: {
    // The cooker is marked as disconnected before its alert is requested, so that the state
    // already agrees with the alert.
    open: () => {
      app.dispatch(
        deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { is_wifi_connected: 0 } }),
      );
      const alert = { code: 'phone_offline', deviceId: 'cooker' };
      app.dispatch(globalErrorActionCreators.processErrorMessage(alert));
    },
  },
};

// The list of dialogs belongs to a module rather than to a rendered view. A dialog left open would
// count in the next test's `getListed()`.
afterEach(closeDialogs);

testGallery({
  name: 'alertDrawers',
  views: Object.fromEntries(
    Object.entries(scenes).map(([name, scene]) => [name, <Kitchen key={name} {...scene} />]),
  ),
  minTexts: 2,
  // A drawer opens only after the effects have run, so the gallery waits for the first heading.
  prepare: () => expect.element(page.getByRole('heading').first()).toBeInTheDocument(),
});

const heading = (name: string) => page.getByRole('heading', { name });
const expectShown = (name: string) => expect.element(heading(name)).toBeVisible();
/**
 * The heading must be gone from the document; one that is merely invisible isn't enough.
 */
const expectHidden = (name: string) => expect.element(heading(name)).not.toBeInTheDocument();
const update = (process: CookProcess) =>
  app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'cook', process }));

test('the next alert appears after the previous one was closed', async () => {
  renderView(<Kitchen alert={{ code: 'sa_1_1', deviceId: 'hub' }} />);
  await expectShown('Base : batterie faible');
  app.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'ow_15', deviceId: 'hub' }));
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toHaveLength(2);
  // Both alerts are in the state by now. The wait gives a second drawer the time to open, as the
  // count of one would otherwise prove nothing.
  await wait(400);
  expect(dialogs.getListed()).toHaveLength(1);

  await page.getByRole('button', { name: 'J’ai compris' }).click();
  await expectShown('Sonde : mal insérée');
  await page.getByRole('button', { name: 'J’ai compris' }).click();
  await expectHidden('Sonde : mal insérée');
  // Closing the last alert must also empty the queue and reset `isShow`, not just hide the drawer.
  await expect.poll(() => app.getState().GlobalError).toMatchObject({ isShow: false, errors: {} });
});

test.each([
  [
    'a cooker without enough liquid',
    'Pas assez de liquide',
    { alert: { code: 'ow_10', deviceId: 'cooker' } },
  ],
  ['an oven’s open door', 'Fermez la porte du four', ovenCook({ operating_warning: 1 })],
])("a press meant for the previous screen doesn't close a new alert about %s", async (_, title, scene) => {
  enableDoublePressFilter();
  // While the timers are held, the drawer stays in the phase in which it ignores presses, however
  // slowly the test runs. They must be held before the drawer is rendered.
  const releaseTimers = holdTimers(1000);
  renderView(<Kitchen {...scene} />);
  await expectShown(title);
  const button = page.getByRole('button').last();
  // Wait until the drawer has opened completely, or the press would miss the button.
  await expect.element(button).toBeInViewport({ ratio: 1 });
  // The position is measured once, and `press` clicks whatever lies 2 pixels inside the button's
  // top left corner. Like a finger, it hits an element that covers the button, whereas a click on
  // the button itself would skip it.
  const { left, top } = button.element().getBoundingClientRect();
  const press = () => (document.elementFromPoint(left + 2, top + 2) as HTMLElement).click();
  press();
  // If the press had got through, the drawer would have started to close during this time.
  await wait(100);
  await expectShown(title);
  releaseTimers();
  // The same button must work once the timers have run, which shows that the first press was
  // ignored because of its timing.
  await button.click();
  await expectHidden(title);
});

test('when a disconnected probe reconnects, its alert and the help for it close, but no other dialog', async () => {
  const open = () =>
    modalPortal.show('SelectDeviceDrawer', { modelNumber: 'TV11', onDeviceSelected: () => undefined });
  renderView(<Kitchen open={open} alert={{ code: 'ow_11', deviceId: 'hub', probeAddress: 'a' }} />);
  await page.getByRole('button', { name: 'Dépannage' }).click();
  // The three are the device selection from `open`, the alert about the probe and the help that
  // the button has just opened.
  await expect.poll(() => dialogs.getListed()).toHaveLength(3);
  await expect.element(page.getByText(/Rapprochez la base/)).toBeVisible();
  app.dispatch(deviceActionCreators.updateProbe({ probeAddress: 'a', probe: { is_active: 1 } }));
  // The device selection is the one that remains, as it has nothing to do with the probe.
  await expect.poll(() => dialogs.getListed()).toHaveLength(1);
  await expectShown('Torvel MiniOven');
  await expect.poll(() => app.getState().GlobalError).toMatchObject({ isShow: false, errors: {} });
});

test("opening the help for a disconnected probe, outside support hours, doesn't hide the alert of a stopped oven", async () => {
  // Fixes the clock at a late evening hour, outside support hours. This comes before `ovenCook`,
  // which copies `Date.now()` into the cook's timestamp, so that the cook is as recent as the
  // clock says.
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-01-16T23:00:00-05:00'));
  const { cook } = ovenCook({ operating_error: 8 });
  renderView(<Kitchen cook={cook} alert={{ code: 'ow_11', deviceId: 'hub', probeAddress: 'a' }} />);
  await page.getByRole('button', { name: 'Dépannage' }).click();
  await page.getByRole('link', { name: /Joignez-nous/ }).click();
  // The alert and its help are gone. What remains comes from the cook's own `operating_error` and
  // not from the dispatched alert.
  await expect.poll(() => dialogs.getListed()).toHaveLength(1);
  await expectShown('Erreur de surchauffe');
});

const report = (operating_warning: number) =>
  app.dispatch(
    deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { status: { operating_warning } } }),
  );

test('the request to close the lid disappears once the lid is closed', async () => {
  renderView(<Kitchen alert={{ code: 'ow_3', deviceId: 'cooker' }} />);
  await expectShown('Fermez et verrouillez le couvercle');
  // Warning 3 belongs to the alert `ow_3`, so the alert still applies and must stay. The report of
  // 0 below ends it.
  report(3);
  await wait(100);
  expect(dialogs.getListed()).toHaveLength(1);
  report(0);
  await expectHidden('Fermez et verrouillez le couvercle');
  await expect.poll(() => app.getState().GlobalError).toMatchObject({ isShow: false, errors: {} });
});

test("the alert about a cooker's lid also asks the user to press Start if the cooker has stopped, but not during a delayed start", async () => {
  const START_HINT = 'Pour continuer, appuyez sur le bouton Marche/Arrêt du cuiseur.';
  const setCookerState = (operating_state: number, status: object) =>
    app.dispatch(
      deviceActionCreators.updateDevice({
        deviceId: 'cooker',
        device: { state: { operating_state, cooking_method: COOKING_METHOD.PRESSURE }, status },
      }),
    );
  renderView(<Kitchen alert={{ code: 'ow_6', deviceId: 'cooker' }} />);
  await expectShown('Verrouillez le couvercle');
  // No warning is reported here, but the lid is only on and not locked, so the alert must stay.
  setCookerState(OPERATING_STATE.DELAY_START, { operating_warning: 0, lid_status: LID_STATUS.ON });
  await wait(100);
  await expectShown('Verrouillez le couvercle');
  // This check doesn't poll, so it relies on the wait above, which gave the hint time to appear.
  expect(page.getByText(START_HINT).elements()).toEqual([]);
  setCookerState(OPERATING_STATE.STOP, { operating_warning: OPERATING_WARNING.LID_NOT_LOCKED });
  await expect.element(page.getByText(START_HINT)).toBeVisible();
  // The cooker is still stopped. The alert closes because the lid is now locked.
  setCookerState(OPERATING_STATE.STOP, { operating_warning: 0, lid_status: LID_STATUS.LOCKED });
  await expectHidden('Verrouillez le couvercle');
});

test('the alert of a paused cooker closes when the cook continues or a worse error follows', async () => {
  // Reports no warning unless `status` contains one, since its fields come last.
  const setCookerState = (operating_state: number, status: object) =>
    app.dispatch(
      deviceActionCreators.updateDevice({
        deviceId: 'cooker',
        device: { state: { operating_state }, status: { operating_warning: 0, ...status } },
      }),
    );
  const alert = { code: 'ow_10', deviceId: 'cooker' };
  renderView(<Kitchen alert={alert} />);
  await expectShown('Pas assez de liquide');
  // If the cooker has ended the cook because of the problem, the alert stays, so that the user can still read the
  // reason.
  setCookerState(OPERATING_STATE.STANDBY, {});
  await wait(100);
  expect(dialogs.getListed()).toHaveLength(1);
  setCookerState(OPERATING_STATE.COOKING, {});
  await expectHidden('Pas assez de liquide');

  // Warning 10 is reported again before the alert is dispatched, because an `ow_10` alert that
  // doesn't match the cooker's state would no longer apply.
  setCookerState(OPERATING_STATE.COOKING, { operating_warning: 10 });
  app.dispatch(globalErrorActionCreators.processErrorMessage(alert));
  await expectShown('Pas assez de liquide');
  // Standby alone left the alert open above, so here it is the error 4 that closes it.
  setCookerState(OPERATING_STATE.STANDBY, { operating_error: 4 });
  await expectHidden('Pas assez de liquide');
});

test("a cooker's queued warning isn't shown if it no longer applies", async () => {
  renderView(<Kitchen alert={{ code: 'sa_1_1', deviceId: 'hub' }} />);
  await expectShown('Base : batterie faible');
  // Both alerts wait behind the hub's. The cooker then reports warning 10, so `ow_9` must be
  // skipped although it was queued first.
  for (const code of ['ow_9', 'ow_10']) {
    app.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: 'cooker' }));
  }
  report(10);
  // The three are `sa_1_1`, `ow_9` and `ow_10`. The button is pressed only when all are queued, or
  // the order of arrival could decide the result.
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toHaveLength(3);
  await page.getByRole('button', { name: 'J’ai compris' }).click();
  await expectShown('Pas assez de liquide');
});

test('the alerts of an appliance that was removed disappear', async () => {
  renderView(<Kitchen alert={{ code: 'ow_10', deviceId: 'cooker' }} />);
  await expectShown('Pas assez de liquide');
  app.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'ow_9', deviceId: 'cooker' }));
  app.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'access_ended', deviceId: 'cooker' }));
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toHaveLength(3);
  app.dispatch(deviceActionCreators.deleteDevice('cooker'));
  await expectHidden('Pas assez de liquide');
  // Errors are stored under their code and device id, joined by an underscore. `ow_10` and `ow_9`
  // go with the appliance, while `access_ended` stays, as it still applies without the appliance.
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toEqual(['access_ended_cooker']);
  await expect.poll(() => app.getState().GlobalError.isShow).toBe(true);
});

test('an oven with an open door shows a request to close it, then why the cook has ended', async () => {
  const { cook } = ovenCook({ operating_warning: 1 });
  renderView(<Kitchen cook={cook} />);
  await expectShown('Fermez la porte du four');
  // `bake` holds just what the set-up should receive. The report adds a `method_id`, and the
  // comparison further down fails if that id is passed on.
  const bake = { cooking_method: 'METHOD_BAKE', cooking_time: 2100 };
  const settings = { cooking_methods: [{ method_id: 'bake', ...bake }] };
  update({ cookingSessions: [{ state: 'SESSION_STATE_TERMINATED', operating_error: 11, settings }] });
  await expectShown('Cuisson arrêtée');
  await expectHidden('Fermez la porte du four');
  // The button opens the set-up with the same settings and ends the stopped cook, even if the oven no longer reports
  // it.
  app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'cook', userIntended: false }));
  // No navigator is mounted that could handle an action, so the dispatch is replaced and its calls
  // are recorded.
  const navigate = vi.spyOn(navigationRef, 'dispatch').mockReturnValue(undefined);
  await page.getByRole('button', { name: 'Relancer la cuisson' }).click();
  // The button sends two navigation actions. The second one, at index 1, opens the set-up.
  await expect.poll(() => navigate.mock.calls.length).toBe(2);
  const params = expect.objectContaining({ deviceId: 'oven', cookSettings: { cooking_methods: [bake] } });
  expect(navigate.mock.calls[1]?.[0]).toMatchObject({
    payload: { params: { screen: 'OvenManual', params } },
  });
  navigate.mockRestore();
  expect(app.actions).toContainEqual(processActionCreators.endCook({ deviceId: 'oven', sessionId: 'cook' }));
});

test('if an oven stops a cook whose food was already done, no alert about lost progress appears', async () => {
  renderView(<Kitchen {...ovenCook({ operating_warning: 1 })} />);
  await expectShown('Fermez la porte du four');
  const alerts = [
    { notification_id: 'turn', timer: 360 },
    { notification_id: 'remove', timer: 300 },
  ];
  // The notification 'remove', the last in the list, has stopped with 0 left. This is the sign
  // that the food was done before the oven ended the cook, despite the error 10.
  const end = {
    state: 'SESSION_STATE_TERMINATED',
    state_reason: 24,
    operating_error: 10,
    state_notification: { notification_id: 'remove', is_running: 0, remaining_time: 0 },
    settings: { cooking_methods: [{ cooking_state_notifications: alerts }] },
  };
  update(markAbandonedCookDone({ cookingSessions: [end] }));
  await expectHidden('Fermez la porte du four');
  // No dialog of any title may be left, so the list itself is checked rather than a heading.
  await expect.poll(dialogs.getListed).toEqual([]);
});

test('a disconnected oven is reported while it cooks, but not if its recipe continues without it', async () => {
  const { uniqueDeviceUpdateBulk } = deviceActionCreators;
  const disconnection = uniqueDeviceUpdateBulk({
    deviceId: 'oven',
    updates: ['is_wifi_connected'],
    values: [0],
  });
  const disconnectOven = () => app.dispatch(disconnection);
  // Must come before the render: `open` disconnects the oven in the first effect, and without this
  // the test would have to sit through the 12 seconds before the alert.
  skipNextTimer(12_000);
  renderView(<Kitchen {...ovenCook({})} open={disconnectOven} />);
  await expectShown('Connexion au four perdue');
  // The process stays but has no oven sessions any more, so the lost connection no longer matters
  // to it.
  update({ cookingSessions: undefined });
  await expectHidden('Connexion au four perdue');
});

const HOUR_MS = 3600_000;
/**
 * Without a probe, the remaining time is enough to tell when this cook ends, so it counts as over
 * an hour later.
 */
const toast = { remaining_cooking_time: 240, settings: {} };
/** The remaining time of this cook depends on its probe. */
const roast = { remaining_cooking_time: 680, settings: { probe: { probe_address: 'p2' } } };

// The last two columns are the age of the cook's latest report and whether the alert is expected.
// After an hour the toast is no longer at risk but the roast still is; after 48 hours the roast
// isn't either.
test.each([
  ['was disconnected before the cook had ended', toast, 0, true],
  ['was unplugged after the cook had ended', { ...toast, remaining_cooking_time: 0 }, 0, false],
  ['was unplugged after the meal, while the app was closed', toast, HOUR_MS, false],
  ['was disconnected an hour ago, with a roast in it', roast, HOUR_MS, true],
  ['was unplugged two days ago, when a roast was nearly done', roast, 48 * HOUR_MS, false],
])(
  'a disconnected oven is only reported if food may be at risk: it %s',
  async (_, session, agoMs, isMissed) => {
    // The state's own timer is 0 in each case, so the result depends on the remaining cooking
    // time, the probe and the age of the report.
    const { cook } = ovenCook({ ...session, state_remaining_time: 0 });
    const leave = () =>
      app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { is_wifi_connected: 0 } }));
    skipNextTimer(12_000);
    // Moving the timestamp back by `agoMs` makes the cook look as if the oven had last reported
    // that long ago.
    renderView(<Kitchen cook={{ ...cook, timestamp: Date.now() - agoMs }} open={leave} />);
    if (isMissed) await expectShown('Connexion au four perdue');
    // Where no alert is expected, this gives a wrong one the time to appear before the dialogs are
    // counted. `Number(isMissed)` is then 1 or 0.
    await wait(400);
    expect(dialogs.getListed()).toHaveLength(Number(isMissed));
  },
);

test("the message that an oven's probe has reconnected closes automatically", async () => {
  renderView(<Kitchen {...ovenCook({ operating_warning: 16, probe_status: 1 })} />);
  await expectShown('Sonde 2 déconnectée');
  update({ cookingSessions: [{ state: 'SESSION_STATE_COOKING', probe_status: 0 }] });
  await expectShown('Sonde 2 reconnectée!');
  // Nothing is pressed here, so the drawer has to close by itself while this check polls.
  await expectHidden('Sonde 2 reconnectée!');
});

test("when a probe's problem is over, its drawer closes, together with the drawer of the previous problem", async () => {
  // In a hub's cook, the probe address and the warning are fields of the process itself. An oven
  // has them in its cooking session.
  const cook = { deviceId: 'hub', model_number: 'TV12-4D-HUB', probe_address: 'a', operating_warning: 13 };
  renderView(<Kitchen cook={cook} />);
  await expectShown('Surchauffe de la sonde 2');
  update({ operating_warning: 12 });
  await expectShown('Défaillance du capteur de la sonde 2');
  update({ operating_warning: 0 });
  await expectHidden('Défaillance du capteur de la sonde 2');
  // The first drawer's problem was replaced by another rather than reported as solved, so it could
  // stay behind the second one. Both must go.
  await expectHidden('Surchauffe de la sonde 2');
});

test("when Android creates the app's views again, an open drawer isn't opened twice, and still closes with its problem", async () => {
  const cook = { deviceId: 'hub', model_number: 'TV12-4D-HUB', probe_address: 'a', operating_warning: 13 };
  renderView(<RerenderedKitchen cook={cook} />);
  await expectShown('Surchauffe de la sonde 2');
  // The new Kitchen has a new store with the same cook, so the same overheating is found again
  // while its drawer is still open.
  rerenderKitchen();
  await wait(400);
  await expectShown('Surchauffe de la sonde 2');
  expect(dialogs.getListed()).toHaveLength(1);
  // This reaches the new store, since the second mount has reassigned `app`. The drawer was opened
  // under the first store and must still follow the second.
  update({ operating_warning: 0 });
  await expectHidden('Surchauffe de la sonde 2');
});

test('an oven that is cooking can be selected for another cook after ending the running one', async () => {
  const onDeviceSelected = vi.fn();
  const open = () => modalPortal.show('SelectDeviceDrawer', { modelNumber: 'TV11', onDeviceSelected });
  renderView(<Kitchen {...ovenCook({})} open={open} />);
  await page.getByRole('button', { name: /^Four du chalet/ }).click();
  await expectShown('Cuisson en cours');
  // Choosing a busy oven only opens a question. The callback must wait until the user has agreed
  // to end the running cook.
  expect(onDeviceSelected).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Terminer la cuisson' }).click();
  await expectHidden('Torvel MiniOven');
  await vi.waitFor(() => expect(onDeviceSelected).toHaveBeenCalledWith(uniqueDevices.oven));
  expect(app.actions).toContainEqual(processActionCreators.endCook({ deviceId: 'oven', sessionId: 'cook' }));
});

const setHubConnection = (is_wifi_connected: number) =>
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected } }));
/**
 * The hub is disconnected first, because this help closes as soon as its hub is connected.
 */
function openReconnectHelp() {
  setHubConnection(0);
  modalPortal.show('DisconnectedDrawer', { type: 'hub', deviceId: 'hub' });
}
/**
 * Follows the same order as `openReconnectHelp`, but goes through the alert queue instead of
 * opening a drawer directly.
 */
function requestReconnect() {
  setHubConnection(0);
  const alert = { code: 'device_not_available_thermometer', deviceId: 'hub' };
  app.dispatch(globalErrorActionCreators.processErrorMessage(alert));
}

test("the request to reconnect a recipe's hub disappears once the hub is back", async () => {
  renderView(<Kitchen open={requestReconnect} />);
  await expect.element(page.getByRole('heading')).toBeVisible();
  setHubConnection(1);
  await expect.element(page.getByRole('heading')).not.toBeInTheDocument();
});

test('the help for a disconnected hub closes once the hub is back', async () => {
  renderView(<Kitchen open={openReconnectHelp} />);
  await expect.element(page.getByRole('heading')).toBeVisible();
  setHubConnection(1);
  await expect.element(page.getByRole('heading')).not.toBeInTheDocument();
});
