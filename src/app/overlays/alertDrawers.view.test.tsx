import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { modalPortalComponents } from '@/app/dialogs/modalPortalComponents';
import { COOKING_METHOD, LID_STATUS, OPERATING_STATE, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { wait } from '@/base/wait';
import { globalErrorRootSaga } from '@/devices/alerts/queue/globalErrorRootSaga';
import { readOvenReport } from '@/devices/cooks/ovenEnd';
import { navigationRef } from '@/navigation/navigationService';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import type { slices } from '@/state/slices';
import { ClientStatus } from '@/state/wifi/types';
import { closeDialogs, preloadDialogs } from '@/testing/DialogStage';
import { mindDoublePresses } from '@/testing/doublePresses';
import { testGallery } from '@/testing/gallery';
import { holdTimers, skipNextTimer } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { ModalHost } from '@/ui/shared/modal/ModalHost';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import GlobalError from './GlobalError';
import ProcessErrorDrawers from './ProcessErrorDrawers';

// Loaded before the tests' patience counts.
await preloadDialogs(
  'GlobalErrorDrawer',
  'LocalAckRequiredDrawer',
  'ProbeWarningDrawer',
  'SelectDeviceDrawer',
);

// The dialogs wait for the screens, of which there are none here.
vi.spyOn(navigationRef, 'isReady').mockReturnValue(true);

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
const probes = { a: { address: 'a', name: 'Rôti', number: 2, tip1_temp: 90, tip2_temp: 90, tip3_temp: 90 } };

interface Scene {
  cook?: CookProcess;
  alert?: GlobalErrorRequest;
  open?: () => unknown;
}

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
let app: ReturnType<typeof openApp>;

function Kitchen({ alert, open, ...scene }: Scene): ReactNode {
  const [{ store }] = useState(() => {
    app = openApp(scene);
    return app;
  });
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

let drawAnew = () => {};
function RedrawnKitchen(scene: Scene): ReactNode {
  const [start, setStart] = useState(1);
  drawAnew = () => setStart(start + 1);
  return <Kitchen key={start} {...scene} />;
}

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
    open: () => {
      app.dispatch(
        deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { is_wifi_connected: 0 } }),
      );
      const alert = { code: 'phone_offline', deviceId: 'cooker' };
      app.dispatch(globalErrorActionCreators.processErrorMessage(alert));
    },
  },
};

afterEach(closeDialogs);

testGallery({
  name: 'alertDrawers',
  views: Object.fromEntries(
    Object.entries(scenes).map(([name, scene]) => [name, <Kitchen key={name} {...scene} />]),
  ),
  leastTexts: 2,
  prepare: () => expect.element(page.getByRole('heading').first()).toBeInTheDocument(),
});

const heading = (name: string) => page.getByRole('heading', { name });
const shows = (name: string) => expect.element(heading(name)).toBeVisible();
const isGone = (name: string) => expect.element(heading(name)).not.toBeInTheDocument();
const update = (process: CookProcess) =>
  app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'cook', process }));

test('the next alert comes when the last one has been closed', async () => {
  renderView(<Kitchen alert={{ code: 'sa_1_1', deviceId: 'hub' }} />);
  await shows('Base : batterie faible');
  app.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'ow_15', deviceId: 'hub' }));
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toHaveLength(2);
  await wait(400);
  expect(dialogs.getListed()).toHaveLength(1);

  await page.getByRole('button', { name: 'J’ai compris' }).click();
  await shows('Sonde : mal insérée');
  await page.getByRole('button', { name: 'J’ai compris' }).click();
  await isGone('Sonde : mal insérée');
  await expect.poll(() => app.getState().GlobalError).toMatchObject({ isShow: false, errors: {} });
});

test.each([
  ['a pot that has no liquid', 'Pas assez de liquide', { alert: { code: 'ow_10', deviceId: 'cooker' } }],
  ['an oven’s open door', 'Fermez la porte du four', ovenCook({ operating_warning: 1 })],
])(
  'a person who is about to press something doesn’t answer the alert of %s unread',
  async (_, title, scene) => {
    mindDoublePresses();
    const goOn = holdTimers(1000);
    renderView(<Kitchen {...scene} />);
    await shows(title);
    const button = page.getByRole('button').last();
    await expect.element(button).toBeInViewport();
    const { left, top } = button.element().getBoundingClientRect();
    const press = () => (document.elementFromPoint(left + 2, top + 2) as HTMLElement).click();
    press();
    await wait(100);
    await shows(title);
    goOn();
    await button.click();
    await isGone(title);
  },
);

test('when a lost probe is back, its alert and the help for it close, and nothing else', async () => {
  const open = () =>
    modalPortal.show('SelectDeviceDrawer', { modelNumber: 'TV11', onDeviceSelected: () => undefined });
  renderView(<Kitchen open={open} alert={{ code: 'ow_11', deviceId: 'hub', probeAddress: 'a' }} />);
  await page.getByRole('button', { name: 'Dépannage' }).click();
  await expect.poll(() => dialogs.getListed()).toHaveLength(3);
  await expect.element(page.getByText(/Rapprochez la base/)).toBeVisible();
  app.dispatch(deviceActionCreators.updateProbe({ probeAddress: 'a', probe: { is_active: 1 } }));
  await expect.poll(() => dialogs.getListed()).toHaveLength(1);
  await shows('Torvel MiniOven');
  await expect.poll(() => app.getState().GlobalError).toMatchObject({ isShow: false, errors: {} });
});

test('a person who asks for help with a lost probe at night still hears that the oven has stopped', async () => {
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-01-16T23:00:00-05:00'));
  const { cook } = ovenCook({ operating_error: 8 });
  renderView(<Kitchen cook={cook} alert={{ code: 'ow_11', deviceId: 'hub', probeAddress: 'a' }} />);
  await page.getByRole('button', { name: 'Dépannage' }).click();
  await page.getByRole('link', { name: /Joignez-nous/ }).click();
  await expect.poll(() => dialogs.getListed()).toHaveLength(1);
  await shows('Erreur de surchauffe');
});

const report = (operating_warning: number) =>
  app.dispatch(
    deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { status: { operating_warning } } }),
  );

test('nobody is asked to close a lid that is closed', async () => {
  renderView(<Kitchen alert={{ code: 'ow_3', deviceId: 'cooker' }} />);
  await shows('Fermez et verrouillez le couvercle');
  report(3);
  await wait(100);
  expect(dialogs.getListed()).toHaveLength(1);
  report(0);
  await isGone('Fermez et verrouillez le couvercle');
  await expect.poll(() => app.getState().GlobalError).toMatchObject({ isShow: false, errors: {} });
});

test('a pot that stands without its lid also asks for its key, and one that is delayed for its lid alone', async () => {
  const KEY = 'Pour continuer, appuyez sur Marche/Arrêt du cuiseur.';
  const setPot = (operating_state: number, status: object) =>
    app.dispatch(
      deviceActionCreators.updateDevice({
        deviceId: 'cooker',
        device: { state: { operating_state, cooking_method: COOKING_METHOD.PRESSURE }, status },
      }),
    );
  renderView(<Kitchen alert={{ code: 'ow_6', deviceId: 'cooker' }} />);
  await shows('Verrouillez le couvercle');
  setPot(OPERATING_STATE.DELAY_START, { operating_warning: 0, lid_status: LID_STATUS.ON });
  await wait(100);
  await shows('Verrouillez le couvercle');
  expect(page.getByText(KEY).elements()).toEqual([]);
  setPot(OPERATING_STATE.STOP, { operating_warning: OPERATING_WARNING.LID_NOT_LOCKED });
  await expect.element(page.getByText(KEY)).toBeVisible();
  setPot(OPERATING_STATE.STOP, { operating_warning: 0, lid_status: LID_STATUS.LOCKED });
  await isGone('Verrouillez le couvercle');
});

test('a pot that goes on, or has worse trouble, asks no longer whether to go on', async () => {
  const setPot = (operating_state: number, status: object) =>
    app.dispatch(
      deviceActionCreators.updateDevice({
        deviceId: 'cooker',
        device: { state: { operating_state }, status: { operating_warning: 0, ...status } },
      }),
    );
  const alert = { code: 'ow_10', deviceId: 'cooker' };
  renderView(<Kitchen alert={alert} />);
  await shows('Pas assez de liquide');
  // A person who comes back to a pot that has given up still reads why.
  setPot(OPERATING_STATE.STANDBY, {});
  await wait(100);
  expect(dialogs.getListed()).toHaveLength(1);
  setPot(OPERATING_STATE.COOKING, {});
  await isGone('Pas assez de liquide');

  setPot(OPERATING_STATE.COOKING, { operating_warning: 10 });
  app.dispatch(globalErrorActionCreators.processErrorMessage(alert));
  await shows('Pas assez de liquide');
  setPot(OPERATING_STATE.STANDBY, { operating_error: 4 });
  await isGone('Pas assez de liquide');
});

test('a cooker’s warning that is over when its turn comes is not shown', async () => {
  renderView(<Kitchen alert={{ code: 'sa_1_1', deviceId: 'hub' }} />);
  await shows('Base : batterie faible');
  for (const code of ['ow_9', 'ow_10']) {
    app.dispatch(globalErrorActionCreators.processErrorMessage({ code, deviceId: 'cooker' }));
  }
  report(10);
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toHaveLength(3);
  await page.getByRole('button', { name: 'J’ai compris' }).click();
  await shows('Pas assez de liquide');
});

test('nobody is asked to help an appliance that is theirs no more', async () => {
  renderView(<Kitchen alert={{ code: 'ow_10', deviceId: 'cooker' }} />);
  await shows('Pas assez de liquide');
  app.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'ow_9', deviceId: 'cooker' }));
  app.dispatch(globalErrorActionCreators.processErrorMessage({ code: 'access_ended', deviceId: 'cooker' }));
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toHaveLength(3);
  app.dispatch(deviceActionCreators.deleteDevice('cooker'));
  await isGone('Pas assez de liquide');
  await expect.poll(() => Object.keys(app.getState().GlobalError.errors)).toEqual(['access_ended_cooker']);
  await expect.poll(() => app.getState().GlobalError.isShow).toBe(true);
});

test('an oven that waits for its door says so, and then why it has ended the cook', async () => {
  const { cook } = ovenCook({ operating_warning: 1 });
  renderView(<Kitchen cook={cook} />);
  await shows('Fermez la porte du four');
  const bake = { cooking_method: 'METHOD_BAKE', cooking_time: 2100 };
  const settings = { cooking_methods: [{ method_id: 'bake', ...bake }] };
  update({ cookingSessions: [{ state: 'SESSION_STATE_TERMINATED', operating_error: 11, settings }] });
  await shows('Cuisson arrêtée');
  await isGone('Fermez la porte du four');
  // A new cook like it is set up then, and the stopped one is put away. By now the oven tells of it no longer.
  app.dispatch(processActionCreators.removeProcessSuccess({ sessionId: 'cook', userIntended: false }));
  const navigate = vi.spyOn(navigationRef, 'dispatch').mockReturnValue(undefined);
  await page.getByRole('button', { name: 'Relancer la cuisson' }).click();
  await expect.poll(() => navigate.mock.calls.length).toBe(2);
  const params = expect.objectContaining({ deviceId: 'oven', cookSettings: { cooking_methods: [bake] } });
  expect(navigate.mock.calls[1]?.[0]).toMatchObject({
    payload: { params: { screen: 'OvenManual', params } },
  });
  navigate.mockRestore();
  expect(app.actions).toContainEqual(processActionCreators.endCook({ deviceId: 'oven', sessionId: 'cook' }));
});

test('nobody reads of lost progress when an oven has given up calling them to food that is done', async () => {
  renderView(<Kitchen {...ovenCook({ operating_warning: 1 })} />);
  await shows('Fermez la porte du four');
  const alerts = [
    { notification_id: 'turn', timer: 360 },
    { notification_id: 'remove', timer: 300 },
  ];
  const end = {
    state: 'SESSION_STATE_TERMINATED',
    state_reason: 24,
    operating_error: 10,
    state_notification: { notification_id: 'remove', is_running: 0, remaining_time: 0 },
    settings: { cooking_methods: [{ cooking_state_notifications: alerts }] },
  };
  update(readOvenReport({ cookingSessions: [end] }));
  await isGone('Fermez la porte du four');
  await expect.poll(dialogs.getListed).toEqual([]);
});

test('an oven that is out of reach is missed while it cooks, not while its recipe goes on without it', async () => {
  const { uniqueDeviceUpdateBulk } = deviceActionCreators;
  const away = uniqueDeviceUpdateBulk({ deviceId: 'oven', updates: ['is_wifi_connected'], values: [0] });
  const leave = () => app.dispatch(away);
  skipNextTimer(12_000);
  renderView(<Kitchen {...ovenCook({})} open={leave} />);
  await shows('Connexion au four perdue');
  update({ cookingSessions: undefined });
  await isGone('Connexion au four perdue');
});

const HOUR_MS = 3600_000;
const toast = { remaining_cooking_time: 240, settings: {} };
/** When it is done depends on its probe. */
const roast = { remaining_cooking_time: 680, settings: { probe: { probe_address: 'p2' } } };

test.each([
  ['was out of reach before its time had run out', toast, 0, true],
  ['was unplugged after its time had run out', { ...toast, remaining_cooking_time: 0 }, 0, false],
  ['was unplugged after dinner, while the app was closed', toast, HOUR_MS, false],
  ['was lost with a roast an hour ago', roast, HOUR_MS, true],
  ['was unplugged two days ago, when a roast was nearly done', roast, 48 * HOUR_MS, false],
])('people read of a lost oven only where food may be lost: it %s', async (_, session, agoMs, isMissed) => {
  const { cook } = ovenCook({ ...session, state_remaining_time: 0 });
  const leave = () =>
    app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'oven', device: { is_wifi_connected: 0 } }));
  skipNextTimer(12_000);
  renderView(<Kitchen cook={{ ...cook, timestamp: Date.now() - agoMs }} open={leave} />);
  if (isMissed) await shows('Connexion au four perdue');
  await wait(400);
  expect(dialogs.getListed()).toHaveLength(Number(isMissed));
});

test('a probe that the oven hears again is good news, which goes by itself', async () => {
  renderView(<Kitchen {...ovenCook({ operating_warning: 16, probe_status: 1 })} />);
  await shows('Sonde 2 déconnectée');
  update({ cookingSessions: [{ state: 'SESSION_STATE_COOKING', probe_status: 0 }] });
  await shows('Sonde 2 reconnectée!');
  await isGone('Sonde 2 reconnectée!');
});

test('the drawer of a hub’s probe goes with its trouble, and with it the one about the trouble before', async () => {
  const cook = { deviceId: 'hub', model_number: 'TV12-4D-HUB', probe_address: 'a', operating_warning: 13 };
  renderView(<Kitchen cook={cook} />);
  await shows('Surchauffe de la sonde 2');
  update({ operating_warning: 12 });
  await shows('Défaillance du capteur de la sonde 2');
  update({ operating_warning: 0 });
  await isGone('Défaillance du capteur de la sonde 2');
  await isGone('Surchauffe de la sonde 2');
});

test('a drawer that is open when the app’s views are drawn anew stays the only one, and goes with its trouble', async () => {
  const cook = { deviceId: 'hub', model_number: 'TV12-4D-HUB', probe_address: 'a', operating_warning: 13 };
  renderView(<RedrawnKitchen cook={cook} />);
  await shows('Surchauffe de la sonde 2');
  drawAnew();
  await wait(400);
  await shows('Surchauffe de la sonde 2');
  expect(dialogs.getListed()).toHaveLength(1);
  update({ operating_warning: 0 });
  await isGone('Surchauffe de la sonde 2');
});

test('an oven that cooks can be chosen when its cook is ended', async () => {
  const onDeviceSelected = vi.fn();
  const open = () => modalPortal.show('SelectDeviceDrawer', { modelNumber: 'TV11', onDeviceSelected });
  renderView(<Kitchen {...ovenCook({})} open={open} />);
  await page.getByRole('button', { name: /^Four du chalet/ }).click();
  await shows('Cuisson en cours');
  expect(onDeviceSelected).not.toHaveBeenCalled();
  await page.getByRole('button', { name: 'Terminer la cuisson' }).click();
  await isGone('Torvel MiniOven');
  await vi.waitFor(() => expect(onDeviceSelected).toHaveBeenCalledWith(uniqueDevices.oven));
  expect(app.actions).toContainEqual(processActionCreators.endCook({ deviceId: 'oven', sessionId: 'cook' }));
});

const setHubLink = (is_wifi_connected: number) =>
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device: { is_wifi_connected } }));
function helpWithLostHub() {
  setHubLink(0);
  modalPortal.show('DisconnectedDrawer', { type: 'hub', deviceId: 'hub' });
}
function askForLostHub() {
  setHubLink(0);
  const alert = { code: 'device_not_available_thermometer', deviceId: 'hub' };
  app.dispatch(globalErrorActionCreators.processErrorMessage(alert));
}

test('nobody is asked to reconnect a recipe’s hub that is back', async () => {
  renderView(<Kitchen open={askForLostHub} />);
  await expect.element(page.getByRole('heading')).toBeVisible();
  setHubLink(1);
  await expect.element(page.getByRole('heading')).not.toBeInTheDocument();
});

test('the help for a lost hub makes way when the hub is back', async () => {
  renderView(<Kitchen open={helpWithLostHub} />);
  await expect.element(page.getByRole('heading')).toBeVisible();
  setHubLink(1);
  await expect.element(page.getByRole('heading')).not.toBeInTheDocument();
});
