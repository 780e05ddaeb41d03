import { act } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { followCommands } from '@/cooking/oven/active/testing';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { drawHook } from '@/testing/drawHook';
import { startTestStore } from '@/testing/testStore';
import { braisedBeef } from '../samples/braisedBeef';
import { grilledChicken } from '../samples/grilledChicken';
import { salmon } from '../samples/salmon';
import { useActiveTimer } from '../session/stepTimers';
import { useDeviceCookingTime } from '../status/useDeviceCookingTime';
import { describePlaying, ids, type Playing } from '../testing';
import { Toolbar } from './Toolbar';
import { useTimeChange } from './useTimeChange';

const holdClock = () =>
  vi.useFakeTimers({
    toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: 1e12,
  });
afterEach(() => void vi.useRealTimers());

const start = (playing: Playing) => startTestStore({ state: describePlaying(playing) });

function changeTime(playing: Playing) {
  holdClock();
  const app = start(playing);
  const hook = drawHook(app, () => useTimeChange(useDeviceCookingTime(), useActiveTimer()));
  type Press = Partial<Record<'onPress' | 'onPressIn' | 'onLongPress' | 'onPressOut', () => void>>;
  return {
    ...app,
    ...followCommands(app, ids.deviceId),
    hook,
    press: (button: 'less' | 'more', ...events: (keyof Press)[]) => {
      for (const event of events) act(() => (hook.current[button] as Press)[event]?.());
    },
  };
}
const stew = (state_remaining_time: number): Playing => {
  const cook = { operating_state: OPERATING_STATE.COOKING, cooking_method: COOKING_METHOD.SLOW_COOK };
  return {
    recipe: braisedBeef,
    step: 9,
    appliance: 'cooker',
    cook: { ...cook, state_remaining_time, time_stamp: 1e9 },
  };
};

test('a cooker is told once how long it shall cook on, after the last of some taps', () => {
  const { hook, press, pass, getSent } = changeTime(stew(600));
  for (let taps = 0; taps < 3; taps++) press('more', 'onPressIn', 'onPressOut', 'onPress');
  expect(hook.current.left).toBe(690);
  pass(999);
  expect(getSent('DEVICE_UPDATE_COOK')).toEqual([]);
  pass(1);
  expect(getSent('DEVICE_UPDATE_COOK')).toMatchObject([{ data: { cooking_time: 689 } }]);
  expect(hook.current.left).toBe(689);
});

test('no more can be taken than there is', () => {
  const { hook, press, pass, getSent } = changeTime(stew(20));
  press('less', 'onPress');
  press('less', 'onPress');
  expect(hook.current.left).toBe(-10);
  pass(1000);
  expect(getSent('DEVICE_UPDATE_COOK')).toMatchObject([{ data: { cooking_time: 0 } }]);
});

test('a finger that rests on a button changes the oven’s time until it is lifted', () => {
  const session = { state_remaining_time: 600 };
  const oven = changeTime({ recipe: salmon, step: 3, appliance: 'oven', state: 'COOKING', session });
  oven.press('less', 'onPressIn', 'onLongPress');
  oven.pass(1000);
  expect(oven.getSent('DEVICE_ADJUST_TIME')).toEqual([]);
  oven.press('less', 'onPressOut');
  expect(oven.getSent('DEVICE_ADJUST_TIME')).toMatchObject([{ sessionId: ids.sessionId, adjust: -150 }]);
});

const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** The toolbar of somebody whose step has a timer that runs. */
function drawToolbar(playing: Partial<Playing> = {}) {
  holdClock();
  const app = start({
    recipe: salmon,
    step: 4,
    timers: { 4: { status: 'running', remainingSeconds: 475 } },
    ...playing,
  });
  const onPress = vi.fn();
  const { element } = drawAtOnce(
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
    press: (name: string) => act(() => find(name)?.click()),
    pass: (ms: number) => act(() => void vi.advanceTimersByTime(ms)),
    getTimer: () => app.getState().GuidedCookingV2.session?.timers['timer-step-4'],
  };
}

test('the timer opens the row that changes it, which closes by itself', () => {
  const { press, pass, find, getTimer } = drawToolbar();
  press('7:55 Timer');
  press('More time');
  press('More time');
  press('Pause');
  expect(getTimer()).toMatchObject({ status: 'paused', durationSeconds: 1560 });
  press('Resume');
  expect(getTimer()?.status).toBe('running');
  expect(find('Ingredients')).toBeNull();
  pass(5000);
  expect(find('Ingredients')).not.toBeNull();
});

test('the timer stays in sight when its row can’t open or has nothing left to change', () => {
  const linked = { isProbeCooking: true };
  const grill = drawToolbar({ appliance: 'hub', linked });
  grill.press('7:55 Timer');
  expect(grill.find('7:55 Timer')).not.toBeNull();

  const { press, dispatch, find } = drawToolbar();
  press('7:55 Timer');
  act(() => void dispatch(v2.timerFinished({ timerId: 'timer-step-4' })));
  expect(find('Timer')).not.toBeNull();
});

/** Browsers tell of the pointer first, by which a button gets ready for the touch. */
function putFinger(button: Element | null | undefined) {
  act(() => void button?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true })));
  act(() => void button?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true })));
}

test('the row stays while somebody changes the oven’s time', () => {
  const session = { state_remaining_time: 600 };
  const { press, pass, find } = drawToolbar({ step: 3, appliance: 'oven', state: 'COOKING', session });
  press('10:00 Timer');
  pass(4000);
  const button = find('More time');
  putFinger(button);
  act(() => void button?.dispatchEvent(new MouseEvent('mouseup', { bubbles: true })));
  pass(4000);
  expect(find('Ingredients')).toBeNull();
  pass(1000);
  expect(find('Ingredients')).not.toBeNull();
});

test('a finger that still rests on the button when the cook ends changes nothing any more', () => {
  const session = { state_remaining_time: 600 };
  const oven = drawToolbar({ step: 3, timers: {}, appliance: 'oven', state: 'COOKING', session });
  oven.press('10:00 Timer');
  const button = oven.find('More time');
  putFinger(button);
  oven.pass(1000);
  const report = (process: CookProcess) => {
    act(() => {
      oven.dispatch(processActionCreators.updateUniqueProcess({ sessionId: ids.sessionId, process }));
      // Views hear of reports once a frame, and of anything else at once.
      oven.dispatch({ type: 'test/DRAW' });
    });
    oven.pass(3000);
  };
  const before = oven.getState().Process.uniqueProcesses[ids.sessionId] ?? {};
  report({ applianceSession: undefined, cookingSessions: undefined });
  expect(oven.find('Ingredients')).not.toBeNull();
  report({ ...before, timestamp: Date.now() });
  oven.press('09:57 Timer');
  // With the minute that the finger had come to.
  expect([...document.querySelectorAll('[role="timer"]')].at(-1)?.textContent).toBe('10:53');
  expect(oven.actions.filter(({ type }) => type === 'DEVICE_ADJUST_TIME')).toHaveLength(1);
});

test('without an appliance its card links one', () => {
  const { press, onPress } = drawToolbar();
  press('Link appliance');
  press('Ingredients');
  expect(onPress.mock.calls).toEqual([['link'], ['ingredients']]);
});

test.each([
  [false, '164°'],
  [true, '–°'],
])('the food’s temperature is one of now: with a lost hub (%s) it reads %s', (isLost, temperature) => {
  const linked = { selectedProbe: { address: ids.probeAddress, name: '' }, isProbeCooking: true };
  const { find } = drawToolbar({
    recipe: grilledChicken,
    step: 8,
    timers: {},
    appliance: 'hub',
    linked,
    isLost,
  });
  expect(find(`${temperature} Thermometer status`)).not.toBeNull();
});
