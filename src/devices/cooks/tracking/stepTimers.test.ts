import { expect, test } from 'vitest';
import { LID_STATUS, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import type { CookerState } from '@/state/device/types';
import { type GuidedTimer, NO_END } from '@/state/globalTimer/types';
import {
  findCookerTimer,
  hasPressureLeft,
  syncTimerWithFinishTime,
  syncTimerWithPause,
  syncTimerWithStage,
} from './stepTimers';

const { STANDBY, BUILD_PRESSURE, COOKING, RELEASE_PRESSURE, KEEP_WARM, STOP, DONE } = OPERATING_STATE;
const { PENDING_COOKING, PREHEATING } = OPERATING_STATE;

const NOW = Date.UTC(2026, 0, 1);

const createStateChange = (from: number, to: number, next: CookerState = {}) => ({
  next: {
    time_stamp: NOW / 1000,
    state_remaining_time: 60,
    state_elapsed_time: 30,
    ...next,
    operating_state: to,
  },
  previous: { operating_state: from, cooking_method: 0 },
});

test.each([
  [COOKING, 10, true],
  [BUILD_PRESSURE, 49, false],
  [BUILD_PRESSURE, 50, true],
  [RELEASE_PRESSURE, 50, true],
  [RELEASE_PRESSURE, 51, false],
  [KEEP_WARM, 50, false],
])(
  'a pressure cook that ends in state %i at %i % of its progress leaves pressure in the cooker: %s',
  (from, percent, hasPressure) => {
    expect(hasPressureLeft(createStateChange(from, STANDBY, { state_progress_percent: percent }))).toBe(
      hasPressure,
    );
  },
);

const HOUR = 3600;
test.each<[string, number, CookerState, CookerState, number?]>([
  ['has finished meanwhile', COOKING, { state_remaining_time: 600 }, { state_progress_percent: 100 }],
  ['was opened', COOKING, { state_remaining_time: 2 * HOUR }, {}, LID_STATUS.ON],
  ['was cancelled long ago', STOP, { state_remaining_time: 300, cooking_time: 600 }, {}],
])('after two hours without reports, a cooker that %s has no pressure left', (_, from, before, now, lid) => {
  const { next, previous } = createStateChange(from, STANDBY, { state_progress_percent: 60, ...now });
  const last = { ...previous, ...before };
  expect(hasPressureLeft({ next, previous: { ...last, time_stamp: NOW / 1000 - 2 * HOUR } }, lid)).toBe(
    false,
  );
  expect(
    hasPressureLeft({ next, previous: { ...last, time_stamp: NOW / 1000 - 60 } }, LID_STATUS.LOCKED),
  ).toBe(true);
});

test('the timer of a pressure cook goes through its stages', () => {
  const follow = (multiStep: number, from: number, to: number) =>
    syncTimerWithStage({ timerId: 't', multiStep }, createStateChange(from, to), NOW);
  expect(follow(BUILD_PRESSURE, STANDBY, BUILD_PRESSURE)).toEqual({ multiStep: BUILD_PRESSURE, pause: true });
  expect(follow(BUILD_PRESSURE, BUILD_PRESSURE, COOKING)).toMatchObject({
    multiStep: COOKING,
    endTimestamp: NOW + 60_000,
    maxExtraTime: 90_000,
    pause: false,
  });
  expect(follow(COOKING, COOKING, RELEASE_PRESSURE)).toMatchObject({
    multiStep: RELEASE_PRESSURE,
    pause: true,
  });
  expect(follow(COOKING, COOKING, STOP)).toBeUndefined();
  expect(follow(RELEASE_PRESSURE, RELEASE_PRESSURE, DONE)).toMatchObject({
    multiStep: undefined,
    timerFinished: true,
  });
});

test('a step’s timer pauses with the cooker and ends with it', () => {
  const follow = (from: number, to: number, endTimestamp = NOW + 1) =>
    syncTimerWithPause({ timerId: 't', endTimestamp }, createStateChange(from, to), NOW);
  expect(follow(COOKING, STOP)).toMatchObject({ pause: true });
  expect(follow(STOP, COOKING)).toMatchObject({ pause: false, endTimestamp: NOW + 60_000 });
  expect(follow(COOKING, STANDBY)).toEqual({ timerFinished: false, initial: true, pause: false });
  expect(follow(COOKING, STANDBY, NOW - 1)).toEqual({ timerFinished: true, initial: false, pause: false });
  expect(follow(STANDBY, STANDBY)).toBeUndefined();
});

test('a step’s time begins when the cooker is hot, and searing has no set time', () => {
  const follow = (from: number, to: number, timer: Partial<GuidedTimer>) =>
    syncTimerWithPause({ timerId: 't', duration: 300_000, ...timer }, createStateChange(from, to), NOW);
  const steam = { endTimestamp: NOW + 280_000 };
  const waiting = { pause: true, frozenRemainingTime: 300_000 };
  expect(follow(PENDING_COOKING, PENDING_COOKING, steam)).toEqual(waiting);
  expect(follow(PENDING_COOKING, PREHEATING, { ...steam, ...waiting })).toBeUndefined();
  expect(follow(PREHEATING, COOKING, { ...steam, ...waiting })).toMatchObject({
    pause: false,
    endTimestamp: NOW + 60_000,
  });
  expect(follow(PREHEATING, COOKING, { endTimestamp: NO_END })).toBeUndefined();
});

test.each<[string, number, number, Partial<GuidedTimer>, CookerState, boolean]>([
  ['the cooker was preheating in its last report', PREHEATING, KEEP_WARM, { pause: true }, {}, true],
  ['the cooker had stopped because of its lid', STOP, DONE, { pause: true, endTimestamp: NO_END }, {}, true],
  ['the cooking time was reduced', COOKING, KEEP_WARM, { endTimestamp: NOW + 600_000 }, {}, true],
  ['the timer is about to end anyway', COOKING, KEEP_WARM, { endTimestamp: NOW + 1000 }, {}, false],
  [
    'the step itself is to keep the food warm',
    PENDING_COOKING,
    KEEP_WARM,
    { pause: true },
    { cooking_method: 15 },
    false,
  ],
])('when a cooker is done, its step’s timer ends if necessary: %s', (_, from, to, timer, cook, isEnded) => {
  const changes = syncTimerWithPause(
    { timerId: 't', duration: 300_000, ...timer },
    createStateChange(from, to, cook),
    NOW,
  );
  expect(changes).toEqual(isEnded ? { timerFinished: true, initial: false, pause: false } : undefined);
});

test('a cooker controls only the timer of its current step, not that of an earlier searing step', () => {
  const pan = { timerId: 'pan', smart: true, duration: NO_END };
  const steam = { timerId: 'steam', smart: true, duration: 300_000 };
  const ofPhone = { timerId: 'cut', smart: false };
  expect(findCookerTimer([pan, ofPhone])).toBe(pan);
  expect(findCookerTimer([pan, steam, ofPhone])).toBe(steam);
  expect(findCookerTimer([steam, { timerId: 'oven', smart: true, isSilent: true }])).toBe(steam);
  const report = createStateChange(COOKING, COOKING, { state_remaining_time: 100 });
  expect(syncTimerWithFinishTime({ ...pan, endTimestamp: NO_END }, report, NOW)).toBeUndefined();
  expect(syncTimerWithPause(pan, createStateChange(STOP, COOKING), NOW)).toMatchObject({
    endTimestamp: NO_END,
    pause: false,
  });
});

test('a step’s timer shows the time that the cooker reports as left, even if their clocks differ', () => {
  const minutesOff = 4;
  const state = { time_stamp: NOW / 1000 - minutesOff * 60, heardAt: NOW, state_remaining_time: 100 };
  const follow = (endTimestamp: number) =>
    syncTimerWithFinishTime({ timerId: 't', endTimestamp }, createStateChange(COOKING, COOKING, state), NOW);
  expect(follow(NOW + 101_000)).toBeUndefined();
  expect(follow(NOW + 400_000)).toMatchObject({ endTimestamp: NOW + 100_000 });
});
