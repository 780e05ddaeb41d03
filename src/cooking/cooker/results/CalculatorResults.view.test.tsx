/*
 * Mounts `CalculatorResults` in a real browser page, with a prepared store and a real drawer, and
 * checks what pressing its buttons does. `open` builds the store from a `Scene`, renders the view
 * and returns the recorded actions, `dispatch` and the host's spies. The tests then press buttons
 * and look at the page, the dispatched actions or the calls to the stubbed `modalPortal.show`.
 * That stub is shared by all tests, so its calls are cleared after each one.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DrawerTypeEnum } from '@/cooking/cooker/setCook/drawerTypes';
import { calculatorActionCreators } from '@/state/calculator/actions';
import type { DeviceRecord, ProbeRecord } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';
import { ClientStatus } from '@/state/wifi/types';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { CalculatorResults, type CalculatorResultsProps } from './CalculatorResults';

/**
 * The stub renders no dialog and its promise never settles, so a test has to read the dialog's
 * arguments from the calls and run a button's `onPress` itself.
 */
const show = vi.spyOn(modalPortal, 'show').mockReturnValue({ modalID: 'm', promise: new Promise(() => {}) });
// `mockClear` drops the recorded calls but keeps the stubbed return value. Without it,
// `show.mock.calls` would still hold dialogs from earlier tests.
afterEach(() => void show.mockClear());

const cooker: DeviceRecord = {
  device_id: 'it',
  device: { model_number: 'TP21-6-WIFI', manifest_version: '1.0.0' },
  is_wifi_connected: 1,
};
/**
 * Shares the cooker's `device_id` and connection flag, so one store key, `it`, serves both. The
 * `device` object is replaced as a whole, so the hub has no `manifest_version`.
 */
const hub: DeviceRecord = {
  ...cooker,
  device: { model_number: 'TV12-1-HUB' },
  battery: { battery_level: 90 },
};

/**
 * What differs from the default case: an online cooker, an empty probe record, no running cook and
 * the results page.
 */
interface Scene {
  device?: DeviceRecord;
  /**
   * Spread over the default name and the cooking time of 600, so a scene gives only what it adds
   * or changes.
   */
  values?: Record<string, unknown>;
  probe?: ProbeRecord;
  /** A cook that is already running. */
  cook?: CookProcess;
  page?: DrawerTypeEnum;
  /** Whether the phone has a network again, but no cloud connection yet. */
  isPhoneReconnecting?: boolean;
  /** Whether the component around the results has no dialog for reconnecting appliances. */
  isPlainHost?: boolean;
}

/**
 * The last node's first child, `rare-results`, is the result node that the tests expect in the
 * sent cook. The section names matter too: `Doneness` supplies the description of a probe's cook.
 */
const selectedNodes = [
  { node_id: 'beef', name: 'Beef', section_name: 'Category' },
  { node_id: 'rare', name: 'Rare', section_name: 'Doneness', children: ['rare-results'] },
];

type ResultsProps = Required<Pick<Scene, 'device' | 'values'>> &
  Pick<CalculatorResultsProps, 'openReconnectModal' | 'closeDrawer' | 'onSuccess'> & {
    /**
     * The key must be passed but may be undefined, in which case `Results` falls back to the
     * results page.
     */
    first: DrawerTypeEnum | undefined;
  };

/**
 * Keeps the drawer's page in state, as `CalculatorResults` gets both the page and its setter from
 * outside. `first` counts only for the first render; after that, pressing Next can move the page.
 */
function Results({ first = DrawerTypeEnum.TimesTempsResults, values, ...host }: ResultsProps) {
  const [drawerType, setDrawerType] = useState(first);
  return (
    <CalculatorResults
      {...{ selectedNodes, drawerType, setDrawerType, ...host }}
      result={{
        result_options: { name: 'Steak', cooking_time: 600, ...values },
        steps: [{ description: 'Salt it.' }],
      }}
      deviceCategoryId="c1"
      probeAddress="p1"
    />
  );
}

/** Opens the preset of a steak in a drawer. */
function open({ device = cooker, values = {}, probe = {}, cook, ...scene }: Scene = {}) {
  // One flag sets both the cloud client's status and whether the internet is reachable. The
  // network type stays `wifi` either way.
  const isConnected = !scene.isPhoneReconnecting;
  // `cook` is spread last, so `{}` already means a cook running on `it`, while a `probe_address`
  // ties it to one probe. Category `c1` leads to type `ASC`, whose single option gives
  // `cooking_time` its send key.
  const app = startTestStore({
    state: {
      Wifi: { clientStatus: isConnected ? ClientStatus.CONNECTED : ClientStatus.DISCONNECTED },
      Network: { netInfo: { type: 'wifi', isInternetReachable: isConnected } as never },
      Device: { uniqueDevices: { it: device }, accessories: { probes: { p1: probe } } },
      Process: { uniqueProcesses: cook ? { old: { sessionId: 'old', deviceId: 'it', ...cook } } : {} },
      Calculator: {
        calculatorTypeState: { data: { c1: { device_category_id: 'c1', calculator_type: 'ASC' } } },
        resultOptionsState: { data: { ASC: [{ name: 'cooking_time', send_key: 'cooking_time' }] } },
      },
    },
  });
  // Created and returned for every scene, but handed to the component only if the host isn't
  // plain. The conditional spread leaves the prop out altogether.
  const openReconnectModal = vi.fn();
  const host = {
    closeDrawer: vi.fn(),
    onSuccess: vi.fn(),
    ...(!scene.isPlainHost && { openReconnectModal }),
  };
  renderView(
    <Provider store={app.store}>
      <NavigationContainer>
        <OverlayHost>
          <DeprecatedDrawer isOpen={true} size="large" customHeader={null} noScrollView={true}>
            <Results {...{ device, values, ...host }} first={scene.page} />
          </DeprecatedDrawer>
        </OverlayHost>
      </NavigationContainer>
    </Provider>,
  );
  return { ...app, ...host, openReconnectModal };
}
const press = (name: string) => page.getByRole('button', { name }).click();

test('a preset is sent to the cooker once, with the choices that led to it', async () => {
  const { actions } = open();
  await press('Next');
  await press('Start');
  // The disabled button is what stops a second press from sending the cook again. Waiting for it
  // also ensures that the first press has been handled before the actions are counted.
  await expect.element(page.getByRole('button', { name: 'Start' })).toBeDisabled();
  const [start, ...others] = actions.filter(calculatorActionCreators.calculatorSetDevice.match);
  expect(others).toEqual([]);
  // The description is a JSON list in a string, made of section and name pairs: the nodes Beef and
  // Rare become `Category:Beef` and `Doneness:Rare`.
  expect(start?.payload).toMatchObject({
    deviceId: 'it',
    sendResults: { category: 4, cooking_time: 600, description: '["Category:Beef","Doneness:Rare"]' },
    processInstructions: { resultNodeId: 'rare-results', checkedSteps: {} },
  });
});

// The second row meets both conditions and expects the reconnect text, so being offline outranks
// old firmware. The last two rows differ in the dock: a hub that lists `p1` as docked gets the
// ordinary Next button.
test.each<[string, string, Scene]>([
  ['a cooker with old firmware', 'update firmware to run', { values: { cooking_method: 5 } }],
  [
    'an offline cooker with old firmware',
    'reconnect to start',
    { values: { cooking_method: 5 }, device: { ...cooker, is_wifi_connected: 0 } },
  ],
  ['a hub whose probe is disconnected', 'reconnect to start', { device: hub }],
  [
    'a hub with its probe in the dock',
    'Next',
    { device: { ...hub, docked_list: ['p1'] }, probe: { dock_number: 1 } },
  ],
])('the button for %s reads "%s"', async (_, name, scene) => {
  open(scene);
  await expect.element(page.getByRole('button', { name })).toBeVisible();
});

const BeforeYouBegin = DrawerTypeEnum.BeforeYouBegin;

test('Start opens the reconnect dialog if the cooker is offline, and the drawer stays open', async () => {
  const app = open({ page: BeforeYouBegin, device: { ...cooker, is_wifi_connected: 0 } });
  await press('Start');
  expect(app.openReconnectModal).toHaveBeenCalledOnce();
  expect(app.closeDrawer).not.toHaveBeenCalled();
  // An offline cooker must get no cook at all, so the missing action matters as much as the
  // dialog.
  expect(app.actions.some(calculatorActionCreators.calculatorSetDevice.match)).toBe(false);
});

test('Start works while the phone is still reconnecting to the cloud', async () => {
  const app = open({ page: BeforeYouBegin, isPhoneReconnecting: true });
  await press('Start');
  expect(app.openReconnectModal).not.toHaveBeenCalled();
  expect(app.actions.some(calculatorActionCreators.calculatorSetDevice.match)).toBe(true);
});

// These hosts pass no `openReconnectModal`. The message must appear on the page itself, since
// anything shown through the stubbed `modalPortal` would not be rendered.
test.each<[string, string, DeviceRecord]>([
  ['a cooker', 'Appliance is not connected', { ...cooker, is_wifi_connected: 0 }],
  ['a probe', 'Probe Disconnected', hub],
])("if the page can't reconnect %s, Start reports that it is disconnected", async (_, text, device) => {
  open({ page: BeforeYouBegin, device, isPlainHost: true });
  await press('Start');
  await expect.element(page.getByText(text)).toBeVisible();
});

/**
 * Active and fully charged, so that no battery warning comes between pressing Start and the step
 * being tested.
 */
const hotProbe = { is_active: 1, battery_level: 100 };
// The last column is the exact argument for `EndCookModal`. A cooker is named by its device alone,
// a hub's cook also by its probe, so that only that probe's cook is ended.
test.each<[string, Scene, object]>([
  ["a cooker's", { cook: {} }, { deviceId: 'it' }],
  [
    "a probe's",
    { cook: { probe_address: 'p1' }, device: hub, probe: hotProbe },
    { deviceId: 'it', probeAddress: 'p1' },
  ],
])('Start asks to end %s running cook first', async (_, scene, cook) => {
  open({ page: BeforeYouBegin, ...scene });
  await press('Start');
  // Comparing the whole list of calls also proves that no other dialog was opened.
  expect(show.mock.calls).toEqual([['EndCookModal', cook]]);
});

// The running cook belongs to `p2` and the new one to `p1`, both on the same hub, so neither has
// to end.
test("another probe's cook continues beside the new one", async () => {
  const { actions } = open({
    page: BeforeYouBegin,
    device: hub,
    probe: hotProbe,
    cook: { probe_address: 'p2' },
  });
  await press('Start');
  expect(show).not.toHaveBeenCalled();
  expect(actions.some(calculatorActionCreators.calculatorSetThermometers.match)).toBe(true);
});

test("a probe's cook starts after a warning about its battery, and `onSuccess` is called", async () => {
  const probe = { is_active: 1, battery_level: 1 };
  const { actions, dispatch, onSuccess } = open({ page: BeforeYouBegin, device: hub, probe });
  await press('Start');
  // Nothing may be sent while the warning is still unanswered.
  expect(actions.some(calculatorActionCreators.calculatorSetThermometers.match)).toBe(false);
  // The fallback to an empty list makes a missing dialog fail at the next expectation instead of
  // throwing here.
  const [name, question] = show.mock.calls[0] ?? [];
  expect([name, question]).toMatchObject(['InfoModal', { title: 'Probe Battery Low' }]);
  const { buttons } = question as { buttons: { onPress?: () => void }[] };
  // The second button is the one that continues. Its handler sends the cook synchronously, so the
  // action can be read right afterwards.
  buttons[1]?.onPress?.();
  const [start] = actions.filter(calculatorActionCreators.calculatorSetThermometers.match);
  expect(start?.payload).toMatchObject({
    selectedDevices: [{ deviceId: 'it', subDeviceId: 'p1' }],
    resultData: { sendResults: { cooking_time: 600, description: 'Rare' } },
    historyData: { result_node_id: 'rare-results', cooking_key: 'Beef,Rare' },
  });

  // Plays the request's progress by hand. Waiting for the disabled button makes sure the pending
  // state has been rendered before success follows; two dispatches in a row could be merged into
  // one render.
  dispatch(calculatorActionCreators.calculatorSet());
  await expect.element(page.getByRole('button', { name: 'Start' })).toBeDisabled();
  dispatch(calculatorActionCreators.calculatorSetSuccess());
  await expect.poll(() => onSuccess.mock.calls.length).toBe(1);
});
