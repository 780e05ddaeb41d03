/*
 * Runs the hook that builds the oven cook card's texts against a simulated oven, and checks its
 * right-hand label through a preheat. Each test opens its own cook, feeds it reports, presses or
 * answers, and then reads the label again.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { removeStorageItem } from '@/state/access/storage';
import type { CookParticipants } from '@/testing/cookHistory';
import { renderHook } from '@/testing/renderHook';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ids, startOvenCook } from './testing';
import { useToafActiveCookCopies } from './useToafActiveCookCopies';

beforeEach(() => {
  // Date and the timeouts are faked together so that both stand still until a test moves the time
  // on.
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  // The first test turns the warning off, and that choice is stored. Left there, it would let a
  // later press skip preheating without the drawer.
  removeStorageItem('dontShow.skipPreheatWarning');
});

const preheating = { oven: { state: 'APPL_STATE_PREHEAT', cavity_temp: 200 } };
const SKIP = 'DEVICE_SKIP_PREHEAT';

function open(people?: CookParticipants) {
  const oven = startOvenCook(preheating, people);
  const hook = renderHook(oven, () => useToafActiveCookCopies(ids));
  return {
    ...oven,
    // A function, because every render replaces the hook's result; a value taken once would go
    // stale.
    read: () => hook.current,
    press: () => act(() => hook.current.rightComponent.onPress?.()),
  };
}

test('preheating is skipped after a warning, which the user can turn off', async () => {
  const { read, press, answer, getSent } = open();
  const show = vi.spyOn(modalPortal, 'show');
  press();
  expect(getSent(SKIP)).toEqual([]);
  const [[, drawer]] = show.mock.calls as unknown as [
    [string, { onChecked: () => void; buttons: { onPress: () => void }[] }],
  ];
  drawer.onChecked();
  act(() => drawer.buttons[0]?.onPress());
  expect(getSent(SKIP)).toMatchObject([{ deviceId: 'oven', sessionId: 'pie' }]);
  await answer(SKIP, { code: -5, message: 'No' });
  expect(read().rightComponent).toMatchObject({ text: 'Skip Preheat', loading: false });

  press();
  // The refused command doesn't undo the user's choice: the second press sends a second command,
  // yet the drawer has still been shown only once.
  expect([getSent(SKIP).length, show.mock.calls.length]).toEqual([2, 1]);
});

test("a guest who only watches can't skip preheating", () => {
  expect(open({ starter: 'Bob', joined: [] }).read().rightComponent).toMatchObject({
    text: '350°F',
    hasArrow: false,
    onPress: undefined,
  });
});

test('a check mark shows for five seconds that the oven has become hot', () => {
  const { read, report, pass } = open();
  const showTarget = (show_target_cavity_temp: number) => {
    report({ oven: { cavity_temp: 340 }, cook: { show_target_cavity_temp } });
    return read().rightComponent.icon?.name;
  };
  // The 0 has to come first. The hook treats a missing flag as shown, and the check mark needs a
  // change from hidden to shown.
  expect([showTarget(0), showTarget(1)]).toEqual(['arrowUp', 'checkMark']);
  pass(4999);
  expect(read().rightComponent.icon?.name).toBe('checkMark');
  pass(1);
  expect(read().rightComponent.icon).toBeUndefined();
});
