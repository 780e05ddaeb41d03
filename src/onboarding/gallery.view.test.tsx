/*
 * Opens the steps of adding an appliance on a small screen and checks each for layout faults. A
 * table maps a name to a screen, its parameters, an initial state and, for pairing results, an
 * action to dispatch afterwards. Every entry runs once per appearance in a newly rendered app, so
 * entries share constants but no app state.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Errors, type PromiseError } from '@/base/errors';
import { navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import { findLayoutFaults, setAppearance, switchToFrench } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';
import type { OnboardingRouteParams } from './params';

// Called while the module loads, before the tests run, so the language applies to all cases below.
switchToFrench();

const on = { Bluetooth: { btState: 'on' } };
const off = { Bluetooth: { btState: 'off' } };
const withWrongTime = { ...on, App: { hasTimeDrift: true } };
const cooker = { deviceCategory: '2' };
const hub = { deviceCategory: '3' };
const oven = { deviceCategory: '4' };

/**
 * The advertised device_id is D1, the id that the pairing outcomes below carry. With a different
 * one, they would not belong to this pairing.
 */
const peripheral = {
  id: 'P1',
  name: 'Torvel 1',
  advertisingData: { device_id: 'D1' },
} as DiscoveredPeripheral;
/**
 * Combined with the successful pairing, this covers a hub that still has to be connected to Wi-Fi.
 */
const needsWifi = { Bluetooth: { uniqueDevices: { D1: { is_wifi_required: true } } } };
const paired = withMeta(bluetooth.checkIfAvailableAndConnectSuccess({ device_id: 'D1' }), { deviceId: 'D1' });
/**
 * The metadata repeats the appliance's id, because the error itself doesn't name the appliance it
 * concerns.
 */
const fail = (error: PromiseError) =>
  withMeta(bluetooth.checkIfAvailableAndConnectFailed(error), { deviceId: 'D1' });
/**
 * A timeout with its own translation key, so the text differs from that of a plain timeout.
 */
const notFound = fail(
  Errors.RequestTimedOut({ translationKey: 'errors:bluetooth.pairingRefused' }).promiseError,
);
const alreadyRegistered = fail(Errors.AlreadyRegistered().promiseError);
const needsReset = fail(Errors.NeedFactoryReset().promiseError);

/**
 * The docked list refers to the probes by their keys. The docks 1 and 3 are taken, which leaves a
 * gap between the two probes, and the probes have different model variants.
 */
const withDockedProbes = {
  Device: {
    uniqueDevices: {
      D1: { category_id: '3', device: { model_number: 'TV12-4D-HUB' }, docked_list: ['p1', 'p2'] },
    },
    accessories: {
      probes: {
        p1: { address: 'p1', number: 1, dock_number: 1, registered: 1, model_variant: 'TV12-PRD-01' },
        p2: { address: 'p2', number: 2, dock_number: 3, registered: 1, model_variant: 'TV12-PRD-02' },
      },
    },
  },
};

const network = { ssid: 'Kitchen', auth: 3 };
/**
 * Applies only to steps opened with deviceId D1. The entries for a missing cloud connection pass
 * neither this state nor an id.
 */
const joined = { Bluetooth: { connectToCloudState: { loading: true, deviceId: 'D1' } } };

/**
 * The state precedes the event, so an entry with an event but no special state has to pass an
 * empty object.
 */
type Step = [ScreenName, OnboardingRouteParams, state?: object, event?: { type: string }];

/**
 * Steps of adding an appliance: the screen, its parameters, the state of the app, and an action to dispatch once the
 * step is open.
 */
const steps: Record<string, Step> = {
  choice: ['SelectDevice', {}],
  cooker: ['SetupDevice', cooker, on],
  hub: ['SetupDevice', hub, on],
  oven: ['SetupDevice', oven, on],
  bluetoothOff: ['SetupDevice', cooker, off],
  ovenBluetoothOff: ['SetupDevice', oven, off],
  wrongTime: ['SetupDevice', cooker, withWrongTime],
  ovenWrongTime: ['SetupDevice', oven, withWrongTime],
  pairingCooker: ['BluetoothPairing', { ...cooker, peripheral }],
  pairingHub: ['BluetoothPairing', { ...hub, peripheral }],
  pairingOven: ['BluetoothPairing', { ...oven, peripheral }],
  pairedHub: ['BluetoothPairing', { ...hub, peripheral }, needsWifi, paired],
  lostHub: ['BluetoothPairing', { ...hub, peripheral }, {}, notFound],
  lostOven: ['BluetoothPairing', { ...oven, peripheral }, {}, notFound],
  takenCooker: ['BluetoothPairing', { ...cooker, peripheral }, {}, alreadyRegistered],
  takenOven: ['BluetoothPairing', { ...oven, peripheral }, {}, alreadyRegistered],
  usedHub: ['BluetoothPairing', { ...hub, peripheral }, {}, needsReset],
  usedOven: ['BluetoothPairing', { ...oven, peripheral }, {}, needsReset],
  probes: ['AccessorySetup', { deviceId: 'D1', isOnboarding: true }, withDockedProbes],
  completeCooker: ['SetupComplete', { ...cooker, isOnboarding: true }],
  completeHub: ['SetupComplete', { ...hub, isOnboarding: true }],
  completeOven: ['SetupComplete', oven],
  withoutWifi: ['SkipWifi', hub],
  networks: ['SelectWifi', hub],
  ovenNetworks: ['SelectWifi', oven],
  password: ['UnlockWifi', { ...cooker, network }],
  ovenPassword: ['UnlockWifi', { ...oven, network }],
  otherNetwork: ['OtherNetwork', cooker],
  ovenOtherNetwork: ['OtherNetwork', oven],
  wifiOff: ['WifiMode', cooker],
  ovenWifiOff: ['WifiMode', oven],
  reachingCloud: ['CloudConnection', { ...hub, deviceId: 'D1' }, joined],
  ovenReachingCloud: ['CloudConnection', { ...oven, deviceId: 'D1' }, joined],
  noCloud: ['CloudConnection', cooker],
  ovenNoCloud: ['CloudConnection', oven],
  checkingFirmware: ['CheckingForUpdate', hub],
  ovenCheckingFirmware: ['CheckingForUpdate', oven],
  noFirmwareCheck: ['NetworkRequestFailed', hub],
  ovenNoFirmwareCheck: ['NetworkRequestFailed', oven],
  newFirmware: ['ReadyToUpdate', cooker],
  ovenNewFirmware: ['ReadyToUpdate', oven],
  updating: ['FirmwareUpdate', hub],
  ovenUpdating: ['FirmwareUpdate', oven],
  newestFirmware: ['FirmwareUpToDate', cooker],
  accessAsked: ['RequestDeviceAccess', {}],
  ovenAccessAsked: ['RequestDeviceAccess', oven],
};

/**
 * Theme and text size are paired instead of fully combined: two runs per step, not four. Dark is
 * checked at normal size and light at double size.
 */
const appearances = [
  { theme: 'dark', size: 1 },
  { theme: 'light', size: 2 },
] as const;

test.each(
  Object.entries(steps).flatMap(([name, step]) =>
    appearances.map((appearance) => ({ name, step, ...appearance })),
  ),
)(
  'no text is cut off on a small phone: $name, $theme, text size $size',
  async ({ name, step: [screen, params, state, event], ...appearance }) => {
    // Size and appearance are set before rendering, so the first layout already uses them.
    await page.viewport(360, 640);
    setAppearance(appearance);
    // The app starts on the main screen, and the step is then opened on top of it, as when an
    // appliance is added later.
    const app = await renderApp({ routes: [{ name: 'Main' }], state });
    navigate('OnboardingModal', { screen, params });
    await expect.poll(app.getScreen).toBe(screen);
    // The route's name changes before the content is certain to be there. A heading shows that the
    // step has rendered.
    await expect.poll(() => page.getByRole('heading').elements().length).toBeGreaterThan(0);
    // All events in the table are outcomes of a pairing.
    if (event) {
      // Wait until the pairing has started.
      await expect.poll(() => app.actions.some(bluetooth.checkIfAvailableAndConnect.match)).toBe(true);
      // The outcome must change the first heading, as this is the sign that its page has replaced
      // the previous one. An event that kept the heading would let the poll time out.
      const before = page.getByRole('heading').first().element().textContent;
      app.dispatch(event);
      await expect.poll(() => page.getByRole('heading').first().element().textContent).not.toBe(before);
    }
    // The prefixed name tells the entry's results apart from those of other galleries. Comparing
    // with an empty list prints the faults found if the test fails.
    expect(await findLayoutFaults(`onboarding-${name}`, appearance)).toEqual([]);
  },
);
