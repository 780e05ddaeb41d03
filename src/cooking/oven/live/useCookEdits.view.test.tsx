import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ids, methods, startOvenCook } from '@/cooking/oven/active/testing';
import type { OvenCookSettings } from '@/cooking/oven/settings/types';
import { useAppSelector } from '@/state/access/hooks';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { drawHook } from '@/testing/drawHook';
import { toasts } from '@/ui/design/toast/toasts';
import { useCookEdits } from './useCookEdits';
import { useTimeLeft } from './useTimeLeft';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] }));
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const UPDATE = 'DEVICE_UPDATE_COOK';
const airFry = { method_id: 'fry', cooking_method: 'METHOD_AIR_FRY', cooking_time: 600 };
const reported = { cooking_methods: [methods.bake, airFry], keep_warm: true };

function open() {
  const oven = startOvenCook({ cook: { settings: reported } });
  const hook = drawHook(oven, () => {
    const session = useAppSelector((state) => uniqueProcessSelector(state, ids))?.cookingSessions?.[0];
    const edits = useCookEdits({ ...ids, settings: session?.settings as OvenCookSettings, analytics: {} });
    return { ...edits, ...useTimeLeft(session, edits.cookSettings, edits.change) };
  });
  return {
    ...oven,
    hook,
    change: (...change: Parameters<typeof hook.current.change>) => act(() => hook.current.change(...change)),
    read: () => hook.current.cookSettings,
    getData: () => oven.getSent(UPDATE).map((sent) => (sent as { data: object }).data),
  };
}

test('changes show at once, the oven hears of them in turn, and a refusal takes them back', () => {
  const showToast = vi.spyOn(toasts, 'show');
  const { change, read, getData, pass, answer, report } = open();
  change({ updates: { cooking_time: 1200 }, actionIndex: 1 });
  change({ updates: { keep_warm: false } });
  expect([read().cooking_methods[1]?.cooking_time, read().keep_warm]).toEqual([1200, false]);
  expect(getData()).toHaveLength(1);
  // It knows only the first yet.
  const half = { ...reported, cooking_methods: [methods.bake, { ...airFry, cooking_time: 1200 }] };
  report({ cook: { settings: half } });
  expect(read().keep_warm).toBe(false);
  pass(1000);
  expect(getData()).toEqual([{ method_id: 'fry', settings: { cooking_time: 1200 } }, { keep_warm: false }]);

  answer(UPDATE);
  expect(showToast).not.toHaveBeenCalled();
  // The oven did the later one, and says so with its next report.
  answer(UPDATE, { code: -5, message: 'No' }, 0);
  expect(showToast).toHaveBeenCalledOnce();
  expect(read()).toEqual(half);
});

test('a function that goes takes its waiting change along', () => {
  const { change, hook, getData, getSent, report, pass } = open();
  change({ updates: { keep_warm: false } });
  change({ updates: { cooking_time: 1200 }, actionIndex: 1 });
  act(() => hook.current.removeLastMethod('fry'));
  expect(hook.current.cookSettings.cooking_methods).toEqual([methods.bake]);
  expect(getSent('DEVICE_REMOVE_COOK_METHOD')).toMatchObject([{ sessionId: 'pie', methodId: 'fry' }]);
  report({ cook: { settings: { cooking_methods: [methods.bake] } } });
  pass(1000);
  expect(getData()).toEqual([{ keep_warm: false }]);
});

test('a new time for what runs stands until the oven reports how long it takes, or refuses it', () => {
  const { hook, report, answer, pass } = open();
  const tell = (left: number, cooking_time: number) =>
    report({
      cook: {
        method_id: 'bake',
        state_remaining_time: left,
        settings: { cooking_methods: [{ ...methods.bake, cooking_time }] },
      },
    });
  const choose = (cooking_time: number) => {
    act(() => hook.current.changeTime({ updates: { cooking_time }, actionIndex: 0 }));
    return hook.current.timeLeft;
  };
  tell(300, 900);
  expect(choose(600)).toBe(600);
  // The new settings come first, and the time that they make after them.
  tell(300, 1200);
  expect(hook.current.timeLeft).toBe(600);
  tell(598, 1200);
  expect(hook.current.timeLeft).toBe(598);
  pass(1000);
  expect(choose(60)).toBe(60);
  answer(UPDATE, { code: -5, message: 'No' });
  expect(hook.current.timeLeft).toBe(598);
});
