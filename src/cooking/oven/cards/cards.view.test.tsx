/*
 * Renders the cards in a real browser page and checks what a user can see and press. `open` builds
 * a store with one oven, 'oven', and one cook, 'pie', and returns the app, whose recorded actions
 * show what a press has dispatched. Tests that depend on elapsed time replace only `Date`, so that
 * the waiting and polling of the test tools go on as usual.
 */
import { type ReactNode, useState } from 'react';
import { flushSync } from 'react-dom';
import { View } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { DeviceError, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { CookStatusCard } from './CookStatusCard';
import { GuidedCookingInProgress } from './GuidedCookingInProgress';
import { OvenCard } from './OvenCard';
import { OvenCardTitle } from './OvenCardTitle';
import { OvenConnectionStatusCard } from './OvenConnectionStatusCard';
import { ToastResults } from './ToastResults';

interface Kitchen {
  /**
   * Merged over a connected oven, so a test names only what differs.
   */
  oven?: DeviceRecord;
  isInternetReachable?: boolean;
  /** How many seconds ago the oven last reported its cook. */
  reportedSec?: number;
}

/**
 * By default the phone is online, the oven is connected and its cook was reported just now. The
 * defaults therefore describe a kitchen without problems.
 */
function open(view: ReactNode, { oven, isInternetReachable = true, reportedSec = 0 }: Kitchen = {}) {
  // Registered before rendering, so dialogs are closed even if the test fails halfway.
  onTestFinished(closeDialogs);
  const device = { model_number: 'TV11' };
  const app = startTestStore({
    state: {
      Network: { netInfo: { isInternetReachable } },
      Device: { uniqueDevices: { oven: { device, is_wifi_connected: true, ...oven } } },
      Process: { uniqueProcesses: { pie: { timestamp: Date.now() - reportedSec * 1000 } } },
    },
  });
  renderView(<DialogStage store={app.store}>{view}</DialogStage>);
  return app;
}

const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Keeps `is_wifi_connected` untouched, so it can be combined with `offline`.
 */
const failing = (device_error: number) => ({ device_state: 'DEV_STATE_ERROR', device_error });
const offline = { is_wifi_connected: false };

// Each row has the card's title, the kitchen and a part of the drawer's text. The first and the
// last row also contain an overheated oven, to prove that missing internet and a lost connection
// take priority over the oven's own error.
test.each<[string, Kitchen, string]>([
  [
    'No Internet Connection',
    { isInternetReachable: false, oven: failing(DeviceError.OVERHEAT) },
    'Your device',
  ],
  ['Oven Overheating. Please', { oven: failing(DeviceError.OVERHEAT) }, 'Unplug the oven right away'],
  [
    'Oven Sensor Failure. Please',
    { oven: failing(DeviceError.TEMP_SENSOR_FAILURE) },
    'due to a sensor error',
  ],
  ['Oven Heater Failure. Please', { oven: failing(DeviceError.HEATER_FAILURE) }, 'due to a hardware failure'],
  [
    'Oven Not Connected',
    { oven: { ...failing(DeviceError.OVERHEAT), ...offline } },
    'plugged in and powered on',
  ],
])("an oven that can't start shows the reason: %s", async (title, kitchen, explanation) => {
  open(<OvenConnectionStatusCard deviceId="oven" />, kitchen);
  await button(new RegExp(title)).click();
  await expect.element(page.getByRole('dialog').getByText(new RegExp(explanation))).toBeVisible();
});

test('an oven without problems shows no card', async () => {
  // The container style is set to show that it doesn't lead to an empty frame with a button.
  open(<OvenConnectionStatusCard deviceId="oven" containerStyles={{ padding: 8 }} />);
  await expect.element(page.getByRole('button')).not.toBeInTheDocument();
});

// Both the button and the link in the text call the same handler, so both must close the drawer
// and connect.
test.each(['button', 'link'] as const)(
  'the drawer of an offline oven reconnects it with its %s',
  async (role) => {
    const { actions } = open(<OvenConnectionStatusCard deviceId="oven" />, { oven: offline });
    await button('Oven Not Connected').click();
    await page
      .getByRole('dialog')
      .getByRole(role, { name: role === 'link' ? 'Wi-Fi network' : 'Got it' })
      .click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    const payload = { deviceId: 'oven', modelNumber: 'TV11', isReconnect: true };
    // Comparing the whole list also proves that one press connects only once.
    expect(actions.filter(deviceActionCreators.connect.match)).toEqual([
      deviceActionCreators.connect(payload),
    ]);
  },
);

test('the Wi-Fi offer opens the set-up or can be closed', async () => {
  const { actions } = open(<OvenConnectionStatusCard deviceId="oven" />, {
    oven: { ...offline, is_defer_wifi_onboard: true },
  });
  // Setting up leaves the offer open, so it can still be closed in the next step.
  await button(/^Set up/).click();
  await button('Close').click();
  await expect.element(button(/^Set up/)).not.toBeInTheDocument();
  // Closing must not connect, so the list holds just the action of the first press. Unlike a
  // reconnect, it carries only the oven's id.
  expect(actions.filter(deviceActionCreators.connect.match)).toEqual([
    deviceActionCreators.connect({ deviceId: 'oven' }),
  ]);
});

type Trouble = Partial<Parameters<typeof CookStatusCard>[0]>;
// Some rows combine two problems to pin down which one is shown: an open door wins over a lost
// connection. In the last row the report is 20 seconds old, so the 15 seconds of the countdown
// have already passed.
test.each<[string, Trouble]>([
  // 20 of the 90 seconds passed before the screen opened.
  ['in 1:10 to keep it running', { localAckTimer: 90 }],
  ['Close Door', { operatingWarning: 1, isConnected: false }],
  ['Still There', { operatingWarning: 17 }],
  ['Quill 2 Disconnected', { probeStatus: SessionProbeStatus.LOST_COMM }],
  ['Probe Overheating', { operatingWarning: 16, probeStatus: SessionProbeStatus.OVERHEAT }],
  ['Oven Connection Lost', { isConnected: false, localAckTimer: 15 }],
])('a blocked cook shows the reason: %s', async (text, trouble) => {
  // Freezes the clock, so the age of the report stays at exactly 20 seconds and the countdown can
  // be compared with a fixed text.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // A cook without problems; each row overrides the values that cause its trouble.
  const cook = { operatingWarning: 0, isConnected: true, probeStatus: 0, probeNumber: 2, probeAddress: 'p' };
  open(<CookStatusCard deviceId="oven" sessionId="pie" probeName="Quill 2" {...cook} {...trouble} />, {
    reportedSec: 20,
  });
  await expect.element(button(new RegExp(text))).toBeVisible();
  // Screen readers announce every problem except the countdown.
  expect(page.getByRole('alert').elements()).toHaveLength(text.startsWith('in 1:10') ? 0 : 1);
});

test('one press opens the recipe that uses the oven', async () => {
  const { actions } = open(<GuidedCookingInProgress recipeId="pie" />);
  await button('Go to Recipe').click();
  expect(actions).toContainEqual(guidedCookingActions.pushRecipe({ recipeId: 'pie', showSnackBar: false }));
});

test('toast has a kind, a shade and an option for frozen food', async () => {
  const onResultsChange = vi.fn();
  // Has no `is_bagel`, so the picker starts with bread.
  const toast = { cooking_method: CookingMethod.Toast, shade_level: 2, is_frozen: true } as const;
  open(<ToastResults cookSettings={{ cooking_methods: [toast] }} onResultsChange={onResultsChange} />);
  await page.getByText('Bagel').click();
  await page.getByRole('checkbox', { name: 'Frozen', checked: true }).click();
  const slider = page.getByRole('slider', { name: 'Shade' });
  // The key is sent straight to the slider. It has to bubble, because React listens at the root of
  // the page's tree.
  (slider.element() as HTMLElement).focus();
  slider.element().dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }));
  // The mock doesn't feed the changes back, so each update starts from the original settings:
  // frozen turns from true to false, and shade 2 becomes 3. Each call carries only the changed
  // field.
  await expect
    .poll(() => onResultsChange.mock.calls.map(([change]) => change))
    .toEqual([
      { updates: { is_bagel: true }, actionIndex: 0 },
      { updates: { is_frozen: false }, actionIndex: 0 },
      { updates: { shade_level: 3 }, actionIndex: 0 },
    ]);
});

// 595 is one of the card's height limits, so the heights lie below, at and above it.
test.each([460, 595, 700])(
  "at a height of %i points, an oven's card shows its last button",
  async (height) => {
    const progressBarProps = { segments: [100], currentIndex: 0, currentProgress: 0.5 };
    const step = { cookStep: 'Turn the food' };
    open(
      <View style={{ width: 343, height }}>
        <OvenCard
          title={{ value: 'Baking' }}
          progressBarProps={progressBarProps}
          cookStepCardProps={step}
          buttons={[{ variant: 'tertiary', children: 'End Cook', onPress: vi.fn() }]}
        />
      </View>,
    );
    await expect.element(button('End Cook')).toBeVisible();
    // Visibility alone wouldn't show that the button ends within the given height, so its lower
    // edge is measured too.
    expect(button('End Cook').element().getBoundingClientRect().bottom).toBeLessThan(height);
  },
);

// The step is passed without `progressBarProps` and the list of buttons is empty. Neither the step
// nor the cook list button may appear.
test("an oven's card omits what isn't set", async () => {
  const step = { cookStep: 'Turn the food' };
  open(<OvenCard title={{ type: 'warning', value: 'Close Door' }} cookStepCardProps={step} buttons={[]} />);
  await expect.element(page.getByText('Close Door')).toBeVisible();
  await expect.element(page.getByText('Turn the food')).not.toBeInTheDocument();
  await expect.element(page.getByRole('button')).not.toBeInTheDocument();
});

/**
 * Set by `ReportedTimer` when it renders, so that the test can send a report from outside the
 * component.
 */
let reportTime = (_isEnabled: boolean) => {};
/**
 * Each report has 300 seconds left and the current time, as if the oven had just sent it.
 */
const createTimeReport = (isEnabled: boolean) => ({
  ...{ remainingTime: 300, processTimestamp: Date.now(), isEnabled },
});
function ReportedTimer() {
  const [time, setTime] = useState(() => createTimeReport(false));
  // `flushSync` updates the page before the call returns. The loop in the test reads the text
  // right after it, without waiting.
  reportTime = (isEnabled) => flushSync(() => setTime(createTimeReport(isEnabled)));
  return <OvenCardTitle value="" {...time} />;
}

// Between reports 2 seconds pass, but each report starts again at 300 seconds, so 5:00 is right
// every time. Counting from an older report would give 4:58. The last report resumes the timer and
// must not subtract the time of the pause.
test('a paused timer shows the reported time after each report, and resumes from there', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  open(<ReportedTimer />);
  const timer = page.getByText(/^\d:\d\d$/);
  await expect.element(timer).toHaveTextContent('5:00');
  const shown = [false, false, false, true].map((isEnabled) => {
    vi.setSystemTime(Date.now() + 2000);
    reportTime(isEnabled);
    return timer.element().textContent;
  });
  expect(shown).toEqual(['5:00', '5:00', '5:00', '5:00']);
});
