/*
 * Runs the editing hooks against a simulated oven and a fake clock. A test changes a setting,
 * looks at the value shown and the command sent, and then lets the oven report, answer or refuse.
 * Reports go through the store and come back to the hooks as new settings, so the tests cover the
 * whole round trip. The last test uses `useLiveCookSettings` to see when the user is asked for
 * more time.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { StateReason } from '@/base/catalogue/ovenStates';
import { ids, methods, startOvenCook } from '@/cooking/oven/active/testing';
import type { OvenCookSettings } from '@/cooking/oven/settings/types';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { renderHook } from '@/testing/renderHook';
import { toasts } from '@/ui/design/toast/toasts';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCookEdits } from './useCookEdits';
import { useLiveCookSettings } from './useLiveCookSettings';
import { useTimeLeft } from './useTimeLeft';

// Only these clocks and timeouts are faked. Everything else, such as promises, goes on by itself,
// so `await` still works.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] }));
afterEach(() => {
  // The spies sit on objects shared by all tests, so they must be removed after each.
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const UPDATE = 'DEVICE_UPDATE_COOK';
const ADJUST = 'DEVICE_ADJUST_TIME';
/**
 * The second cooking function, which the tests address by index 1 and the commands by the id
 * 'fry'.
 */
const airFry = { method_id: 'fry', cooking_method: 'METHOD_AIR_FRY', cooking_time: 600 };
const reported = { cooking_methods: [methods.bake, airFry], keep_warm: true };

/**
 * Renders both hooks in one component and passes `change` from one to the other, so that changes
 * of the time use the same queue as other edits. The settings are read from the store, which is
 * how a report reaches the hooks.
 */
function open() {
  const oven = startOvenCook({ cook: { settings: reported } });
  const hook = renderHook(oven, () => {
    const session = useAppSelector((state) => uniqueProcessSelector(state, ids))?.cookingSessions?.[0];
    const edits = useCookEdits({ ...ids, settings: session?.settings as OvenCookSettings, analytics: {} });
    return { ...edits, ...useTimeLeft({ ...ids, analytics: {}, change: edits.change }) };
  });
  return {
    ...oven,
    hook,
    // Looks up `hook.current` on each call, because a change must build on the settings of the
    // latest render.
    change: (...change: Parameters<typeof hook.current.change>) => act(() => hook.current.change(...change)),
    read: () => hook.current.cookSettings,
    getData: () => oven.getSent(UPDATE).map((sent) => (sent as { data: object }).data),
  };
}

test('changes are shown at once, sent one after the other, and reverted if refused', async () => {
  const showToast = vi.spyOn(toasts, 'show');
  const { change, read, getData, pass, answer, report, setQueryResponse } = open();
  // Index 1 turns into the id 'fry', while the next change has no index and applies to the whole
  // cook. They are thus not combined: the first is sent at once and the second waits.
  change({ updates: { cooking_time: 1200 }, actionIndex: 1 });
  change({ updates: { keep_warm: false } });
  expect([read().cooking_methods[1]?.cooking_time, read().keep_warm]).toEqual([1200, false]);
  expect(getData()).toHaveLength(1);
  // The oven has received only the first change so far.
  const half = { ...reported, cooking_methods: [methods.bake, { ...airFry, cooking_time: 1200 }] };
  // This report still has `keep_warm` set to true. The waiting change is applied on top of it, so
  // the user's false stays visible.
  report({ cook: { settings: half } });
  expect(read().keep_warm).toBe(false);
  pass(1000);
  // A change of one function is wrapped with its id, while a change of the whole cook is sent
  // bare.
  expect(getData()).toEqual([{ method_id: 'fry', settings: { cooking_time: 1200 } }, { keep_warm: false }]);

  await answer(UPDATE);
  expect(showToast).not.toHaveBeenCalled();
  // The oven has reported the new time, so a failed command doesn't matter.
  await answer(UPDATE, { code: -5, message: 'No' }, 0);
  expect(showToast).not.toHaveBeenCalled();

  change({ updates: { keep_warm: true } });
  change({ updates: { cooking_time: 1500 }, actionIndex: 1 });
  pass(2000);
  // The new time of 1500 is shown, while the last report has 1200.
  expect(read()).not.toEqual(half);
  setQueryResponse(undefined);
  await answer(UPDATE, { code: -1, message: 'No answer' });
  expect(showToast).toHaveBeenCalledOnce();
  // After the failure the last report is shown again. Nothing is waiting any more, so the time
  // falls back from 1500 to 1200.
  expect(read()).toEqual(half);
});

test('removing a cooking function also drops its waiting change', () => {
  const { change, hook, getData, getSent, report, pass } = open();
  change({ updates: { keep_warm: false } });
  change({ updates: { cooking_time: 1200 }, actionIndex: 1 });
  act(() => hook.current.removeLastMethod('fry'));
  expect(hook.current.cookSettings.cooking_methods).toEqual([methods.bake]);
  expect(getSent('DEVICE_REMOVE_COOK_METHOD')).toMatchObject([{ sessionId: 'pie', methodId: 'fry' }]);
  // The waiting change for 'fry' finds no function with that id when its turn comes, so it is
  // neither shown nor sent.
  report({ cook: { settings: { cooking_methods: [methods.bake] } } });
  pass(1000);
  expect(getData()).toEqual([{ keep_warm: false }]);
});

/**
 * Builds a report with `left` seconds remaining of a bake set to `cooking_time`. Fields in `more`
 * win over the ones above.
 */
const bakes = (left: number, cooking_time: number, more: object = {}) => ({
  cook: {
    method_id: 'bake',
    state_remaining_time: left,
    settings: { cooking_methods: [{ ...methods.bake, cooking_time }] },
    ...more,
  },
});

test('a new remaining time is sent as a difference and shown until the oven applies or refuses it', async () => {
  const { hook, report, answer, pass, getSent } = open();
  const choose = (cooking_time: number) => {
    act(() => hook.current.changeTime({ updates: { cooking_time }, actionIndex: 0 }));
    // Lets timeouts of 0 ms run before the result is read.
    pass(0);
    return hook.current.timeLeft;
  };
  const getAdjusted = () => getSent(ADJUST).map((sent) => (sent as { adjust: number }).adjust);
  report(bakes(300, 900));
  // 300 seconds are left and 600 are wanted, so the oven is sent a difference of 300.
  expect([choose(600), getAdjusted()]).toEqual([600, [300]]);
  // The oven reports the new settings first, and then the new remaining time.
  await answer(ADJUST);
  expect(hook.current.timeLeft).toBe(600);
  pass(1000);
  report(bakes(598, 1200));
  expect(hook.current.timeLeft).toBe(598);
  pass(1000);
  // One second after the report of 598, 597 are left, and 60 - 597 gives -537. The value shown is
  // the reported 598 less 537, which is 61.
  expect([choose(60), getAdjusted()]).toEqual([61, [300, -537]]);
  await answer(ADJUST, { code: -5, message: 'No' });
  // The refused difference is dropped, which leaves the reported time.
  expect(hook.current.timeLeft).toBe(598);
});

test('the remaining time of a paused cook is changed by the difference', () => {
  const { hook, report, pass, getSent } = open();
  // While the door is open, these 280 seconds are how long the oven still waits for somebody to close it.
  report(bakes(280, 1200, { state: 'SESSION_STATE_PAUSE', remaining_cooking_time: 600 }));
  // The time left must come from `remaining_cooking_time` and stand still, although 20 seconds
  // pass.
  pass(20_000);
  expect(hook.current.timeLeft).toBe(600);
  act(() => hook.current.changeTime({ updates: { cooking_time: 900 }, actionIndex: 0 }));
  pass(0);
  // 900 wanted less the 600 remaining gives 300. Counting from 280 would give 620.
  expect([hook.current.timeLeft, getSent(ADJUST)]).toMatchObject([900, [{ adjust: 300 }]]);
});

// The probe's target is 135, so 150 raises it and 130 lowers it. The last column lists the drawers
// expected to open.
test.each([
  ['a higher target', 150, ['TimePickerDrawer']],
  ['a lower target', 130, []],
])(
  'whether the user is asked for more cooking time when food that is done gets %s',
  (_, target_temp, drawers) => {
    const show = vi.spyOn(modalPortal, 'show');
    const probe = { target_temp: 135, remove_temp: 130 };
    const cook = {
      state: 'SESSION_STATE_COOKING_DONE',
      state_reason: StateReason.WAITING_FOOD_REMOVAL,
      settings: { ...reported, probe },
    };
    const oven = startOvenCook({ cook });
    const hook = renderHook(oven, () => useLiveCookSettings(ids.deviceId, {}));
    act(() => hook.current.changeCook({ updates: { probe: { target_temp } } }));
    // The new target is sent in both cases, without waiting for an answer about the time.
    expect(oven.getSent(UPDATE)).toHaveLength(1);
    expect(show.mock.calls.map(([name]) => name)).toEqual(drawers);
  },
);
