/*
 * Checks the decision of followOvenTime against a table of cases. A row gives a timer, what is
 * known of the oven, and the exact change expected, or undefined where the timer must stay as it
 * is. The time is passed in as a plain number, so the cases need neither a store nor a fake clock.
 */
import { expect, test } from 'vitest';
import { followOvenTime } from './followOvenTime';

const NOW = 1_000_000;
/**
 * Takes seconds, as the oven reports them, while timers hold milliseconds. A negative value is a
 * timer already past its end.
 */
const run = (left: number) => ({ endTimestamp: NOW + left * 1000 });
/**
 * Serves both as a paused timer to start from and as the change expected.
 */
const stand = (left: number) => ({ pause: true, frozenRemainingTime: left * 1000 });
const goOn = (left: number) => ({ pause: false, frozenRemainingTime: 0, startTimestamp: NOW, ...run(left) });
const count = (remaining_time: number) => ({ is_running: 1, remaining_time });
const waiting = { is_running: 0, remaining_time: 0 };
/**
 * Matches a running timer only if their ends are under 10 s apart: run(199) is 1 s off and is
 * compared with it, but run(300) is 100 s off, so there this aim is ignored.
 */
const lastAim = { alertId: 'turn', end: NOW + 200_000 };
const turn = (remaining_time: number) => ({ ...count(remaining_time), notification_id: 'turn' });

// A paused timer takes the oven's count if that is its own or close to its rest: 298 s against 300
// s gives 300, but 20 s against 300 s stays 20.
test.each<[string, object, object, object | undefined]>([
  ['stands while the oven waits for somebody', run(298), { countdown: waiting }, stand(298)],
  ['stands while the door is open', run(200), { state: 'APPL_STATE_PAUSE' }, stand(200)],
  [
    'stands when somebody looks in seconds before its end',
    run(5),
    { state: 'APPL_STATE_PAUSE', countdown: turn(7), isOwn: true },
    stand(7),
  ],
  ['comes to its end when the oven has called already', run(3), { countdown: waiting }, undefined],
  ['goes on with the oven', stand(298), { countdown: count(300) }, goOn(300)],
  ['keeps its own rest when the oven counts something else', stand(20), { countdown: count(300) }, goOn(20)],
  [
    'goes on with an oven that nobody heard for a minute',
    stand(660),
    { countdown: count(600), isOwn: true },
    goOn(600),
  ],
  ['ends after the cook', stand(30), { state: 'APPL_STATE_DONE' }, goOn(30)],
  [
    'gets the time that was added in its last seconds',
    run(-1),
    { countdown: turn(29), lastAim: { ...lastAim, end: NOW - 1000 }, isOwn: true },
    goOn(29),
  ],
  ['isn’t begun again by the next time', run(-1), { countdown: count(300), wasAway: true }, undefined],
  ['doesn’t undo what somebody has just changed', run(330), { countdown: count(300) }, undefined],
  ['catches up when the app was away', run(200), { countdown: count(280), wasAway: true }, goOn(280)],
  ['gets the time that somebody has added elsewhere', run(199), { countdown: turn(320), lastAim }, goOn(320)],
  [
    'loses all but the seconds that somebody has left elsewhere',
    run(199),
    { countdown: turn(5), lastAim, isOwn: true },
    goOn(5),
  ],
  ['ends when the oven’s time was ended elsewhere', run(199), { countdown: waiting, lastAim }, goOn(0)],
  [
    'ends when the oven has called while the app was closed',
    run(199),
    { countdown: waiting, isCalled: true },
    goOn(0),
  ],
  ['isn’t ended by the time before it', run(300), { countdown: waiting, lastAim }, stand(300)],
  [
    'stands when the oven gives up',
    run(200),
    { state: 'APPL_STATE_ERROR', countdown: undefined, lastAim },
    stand(200),
  ],
  ['stands on when the oven has waited in vain', stand(65), { state: 'APPL_STATE_ERROR' }, undefined],
  [
    'begins anew while the oven heats again',
    { ...run(100), duration: 360_000 },
    { state: 'APPL_STATE_PREHEAT', countdown: count(360), lastAim },
    stand(360),
  ],
  ['isn’t cut short by the time before it', run(300), { countdown: count(2), wasAway: true }, undefined],
  ['isn’t taken for another one', run(300), { countdown: count(60), isOwn: false, wasAway: true }, undefined],
])('a timer of the oven %s', (_, timer, report, change) => {
  // A row's report is spread over these defaults, so it names only what differs.
  const heard = { state: 'APPL_STATE_COOKING', countdown: undefined, isOwn: undefined, wasAway: false };
  const facts = { ...heard, now: NOW, ...report };
  expect(followOvenTime({ ...facts, timer: { timerId: 'bake', ...timer } })).toEqual(change);
});
