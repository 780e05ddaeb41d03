/*
 * Tests the buttons that change cooking times and timers, at two levels. `changeTime` runs the
 * `useTimeButtons` hook alone and checks which commands go out to the appliance, while
 * `renderToolbar` mounts the whole toolbar and presses elements by their accessible names. Both
 * install the fake clock before they create the store, so time only moves on through `pass`, and
 * tests can name the exact millisecond of a change. After each test, the real timers come back.
 */
import { act } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { followCommands } from '@/cooking/oven/active/testing';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { renderHook } from '@/testing/renderHook';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { grilledChicken } from '../samples/grilledChicken';
import { salmon } from '../samples/salmon';
import { useActiveTimer } from '../session/stepTimers';
import { useDeviceCookingTime } from '../status/useDeviceCookingTime';
import { createPlayingState, ids, type PlayingOptions } from '../testing';
import { Toolbar } from './Toolbar';
import { useTimeButtons } from './useTimeButtons';

/**
 * Only the listed functions are faked, so animation frames stay real. The clock starts at 1e12 ms,
 * which makes the ages of reports predictable.
 */
const mockClock = () =>
  vi.useFakeTimers({
    toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: 1e12,
  });
afterEach(() => void vi.useRealTimers());

const start = (playing: PlayingOptions) => startTestStore({ state: createPlayingState(playing) });

function changeTime(playing: PlayingOptions) {
  mockClock();
  const app = start(playing);
  const hook = renderHook(app, () => useTimeButtons(useDeviceCookingTime(), useActiveTimer()));
  type Press = Partial<Record<'onPress' | 'onPressIn' | 'onLongPress' | 'onPressOut', () => void>>;
  return {
    ...app,
    ...followCommands(app, ids.deviceId),
    hook,
    // Each event gets its own `act`, and the handler is read from `hook.current` again each time.
    // A later event thus meets the handlers of the latest render, as it would on a real screen.
    // Handlers that a button lacks are skipped.
    press: (button: 'less' | 'more', ...events: (keyof Press)[]) => {
      for (const event of events) act(() => (hook.current[button] as Press)[event]?.());
    },
  };
}
/**
 * The time stamp is in seconds: 1e9 s is the same moment as the fake clock's start of 1e12 ms. The
 * report is therefore zero seconds old, and the hook starts with exactly the given remaining time.
 */
const stew = (state_remaining_time: number): PlayingOptions => {
  const cook = { operating_state: OPERATING_STATE.COOKING, cooking_method: COOKING_METHOD.SLOW_COOK };
  return {
    recipe: braisedBeef,
    step: 9,
    appliance: 'cooker',
    cook: { ...cook, state_remaining_time, time_stamp: 1e9 },
  };
};

test('after several taps, the cooker gets its new time once', () => {
  const { hook, press, pass, getSent } = changeTime(stew(600));
  // Releasing comes before `onPress` in each tap, so `release` runs when this tap hasn't changed
  // the time yet. Three taps add 3 × 30 s to 600 s, which gives 690.
  for (let taps = 0; taps < 3; taps++) press('more', 'onPressIn', 'onPressOut', 'onPress');
  expect(hook.current.left).toBe(690);
  // Changes are collected for 1000 ms. Nothing may be sent one millisecond earlier, and then a
  // single command carries all three taps. The cook has gone on for one second by then, hence 690
  // - 1 = 689.
  pass(999);
  expect(getSent('DEVICE_UPDATE_COOK')).toEqual([]);
  pass(1);
  expect(getSent('DEVICE_UPDATE_COOK')).toMatchObject([{ data: { cooking_time: 689 } }]);
  expect(hook.current.left).toBe(689);
});

test('a cook’s time can’t be reduced below zero', () => {
  const { hook, press, pass, getSent } = changeTime(stew(20));
  // The first tap is allowed because 20 s are left, and takes the value to 20 - 30 = -10. The
  // second one finds nothing left to remove and is ignored, or else the value would be -40. The
  // command is limited to 0.
  press('less', 'onPress');
  press('less', 'onPress');
  expect(hook.current.left).toBe(-10);
  pass(1000);
  expect(getSent('DEVICE_UPDATE_COOK')).toMatchObject([{ data: { cooking_time: 0 } }]);
});

test('a held button keeps changing the oven’s time, which is sent on release', () => {
  const session = { state_remaining_time: 600 };
  const oven = changeTime({ recipe: salmon, step: 3, appliance: 'oven', state: 'COOKING', session });
  oven.press('less', 'onPressIn', 'onLongPress');
  // This is as long as the collecting time for taps, yet nothing may be sent while the button is
  // held.
  oven.pass(1000);
  expect(oven.getSent('DEVICE_ADJUST_TIME')).toEqual([]);
  oven.press('less', 'onPressOut');
  // The oven gets the difference, here five steps of -30 s, whereas the cooker in the tests above
  // gets its whole new time.
  expect(oven.getSent('DEVICE_ADJUST_TIME')).toMatchObject([{ sessionId: ids.sessionId, adjust: -150 }]);
});

/**
 * With initial metrics, the provider renders its children at once. Without them it would wait for
 * a measurement, and the toolbar would be missing right after the synchronous render.
 */
const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** Renders the toolbar for a step with a running timer. */
function renderToolbar(playing: Partial<PlayingOptions> = {}) {
  mockClock();
  // The default timer has 475 s left, which the toolbar shows as 7:55. Options in `playing`
  // replace defaults as a whole, so `timers: {}` removes this timer.
  const app = start({
    recipe: salmon,
    step: 4,
    timers: { 4: { status: 'running', remainingSeconds: 475 } },
    ...playing,
  });
  const onPress = vi.fn();
  const { element } = renderSync(
    <SafeAreaProvider initialMetrics={metrics}>
      <Provider store={app.store}>
        <Toolbar
          onLinkDevice={() => onPress('link')}
          onIngredientsPress={() => onPress('ingredients')}
          onProbePress={() => onPress('probe')}
          hasProbeInstruction={false}
          isViewingPastStepOrCooking={false}
        />
      </Provider>
    </SafeAreaProvider>,
  );
  const find = (name: string) => element.querySelector<HTMLElement>(`[aria-label="${name}"]`);
  return {
    ...app,
    onPress,
    find,
    // A name that isn't found makes this do nothing instead of failing, so a wrong name only shows
    // in a later expectation.
    press: (name: string) => act(() => find(name)?.click()),
    pass: (ms: number) => act(() => void vi.advanceTimersByTime(ms)),
    getTimer: () => app.getState().GuidedCookingV2.session?.timers['timer-step-4'],
  };
}

test('a press on the timer opens its controls, which close automatically', () => {
  const { press, pass, find, getTimer } = renderToolbar();
  press('7:55 Timer');
  press('More time');
  press('More time');
  press('Pause');
  expect(getTimer()).toMatchObject({ status: 'paused', durationSeconds: 1560 });
  press('Resume');
  expect(getTimer()?.status).toBe('running');
  // The Ingredients button is absent while the controls are open, so the tests use it to tell
  // whether they have closed.
  expect(find('Ingredients')).toBeNull();
  pass(5000);
  expect(find('Ingredients')).not.toBeNull();
});

test('the timer stays visible if its controls can’t open or have nothing to change', () => {
  const linked = { isProbeCooking: true };
  const grill = renderToolbar({ appliance: 'hub', linked });
  grill.press('7:55 Timer');
  expect(grill.find('7:55 Timer')).not.toBeNull();

  // A second toolbar is rendered in the same test. `find` searches only within its own element, so
  // the two don't mix.
  const { press, dispatch, find } = renderToolbar();
  press('7:55 Timer');
  act(() => void dispatch(v2.timerFinished({ timerId: 'timer-step-4' })));
  expect(find('Timer')).not.toBeNull();
});

/** Presses a button without releasing it. Browsers send the pointer event first, and the button needs it. */
function pressDown(button: Element | null | undefined) {
  // React listens at the root of the tree, so the events have to bubble to reach the button's
  // handlers.
  act(() => void button?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true })));
  act(() => void button?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true })));
}

test('the timer’s controls stay open while the user changes the oven’s time', () => {
  const session = { state_remaining_time: 600 };
  const { press, pass, find } = renderToolbar({ step: 3, appliance: 'oven', state: 'COOKING', session });
  press('10:00 Timer');
  pass(4000);
  const button = find('More time');
  pressDown(button);
  act(() => void button?.dispatchEvent(new MouseEvent('mouseup', { bubbles: true })));
  // Eight seconds have passed since the controls opened, but only four since the button was
  // released. The press has restarted the five seconds after which they close, and the next second
  // completes them.
  pass(4000);
  expect(find('Ingredients')).toBeNull();
  pass(1000);
  expect(find('Ingredients')).not.toBeNull();
});

test('a button that is still held when the cook ends has no further effect', () => {
  const session = { state_remaining_time: 600 };
  const oven = renderToolbar({ step: 3, timers: {}, appliance: 'oven', state: 'COOKING', session });
  oven.press('10:00 Timer');
  const button = oven.find('More time');
  pressDown(button);
  oven.pass(1000);
  const report = (process: CookProcess) => {
    act(() => {
      oven.dispatch(processActionCreators.updateUniqueProcess({ sessionId: ids.sessionId, process }));
      // Dispatch another action, which updates the views at once. Reports alone only update them with the next frame.
      oven.dispatch({ type: 'test/DRAW' });
    });
    oven.pass(3000);
  };
  // Kept so that the same cook can be reported again after it was gone.
  const before = oven.getState().Process.uniqueProcesses[ids.sessionId] ?? {};
  report({ applianceSession: undefined, cookingSessions: undefined });
  expect(oven.find('Ingredients')).not.toBeNull();
  // The report is stamped with the current time, and `report` then lets 3 s pass. The label
  // therefore reads 600 - 3 = 597 s, or 9:57.
  report({ ...before, timestamp: Date.now() });
  oven.press('09:57 Timer');
  // The shown time includes what was added while the button was held.
  expect([...document.querySelectorAll('[role="timer"]')].at(-1)?.textContent).toBe('10:53');
  // The 10:53 above are 600 s plus two steps of 30 s, less the 7 s that passed: one while holding
  // and three after each report. The button was never released, so a repeat that survived the end
  // of the cook would add more time or commands.
  expect(oven.actions.filter(({ type }) => type === 'DEVICE_ADJUST_TIME')).toHaveLength(1);
});

test('if no appliance is linked, a press on the appliance’s card lets the user link one', () => {
  const { press, onPress } = renderToolbar();
  press('Link appliance');
  press('Ingredients');
  // Comparing the whole list of calls also proves their order, and that no other callback ran.
  expect(onPress.mock.calls).toEqual([['link'], ['ingredients']]);
});

test.each([
  [false, '164°'],
  [true, '–°'],
])(
  'the food’s temperature is only shown while it is current: hub offline %s, text %s',
  (isHubOffline, temperature) => {
    // Both rows have the same probe and the same cook. They differ only in the hub's connection,
    // so the dash can only come from that.
    const linked = { selectedProbe: { address: ids.probeAddress, name: '' }, isProbeCooking: true };
    const { find } = renderToolbar({
      recipe: grilledChicken,
      step: 8,
      timers: {},
      appliance: 'hub',
      linked,
      isDisconnected: isHubOffline,
    });
    expect(find(`${temperature} Thermometer status`)).not.toBeNull();
  },
);
