import { expect, test } from 'vitest';
import { followOvenTime } from './followOvenTime';

const NOW = 1_000_000;
const run = (left: number) => ({ endTimestamp: NOW + left * 1000 });
const stand = (left: number) => ({ pause: true, frozenRemainingTime: left * 1000 });
const goOn = (left: number) => ({ pause: false, frozenRemainingTime: 0, startTimestamp: NOW, ...run(left) });
const count = (remaining_time: number) => ({ is_running: 1, remaining_time });
const waiting = { is_running: 0, remaining_time: 0 };

test.each<[string, object, object, object | undefined]>([
  ['stands while the oven waits for somebody', run(298), { countdown: waiting }, stand(298)],
  ['stands while the door is open', run(200), { state: 'APPL_STATE_PAUSE' }, stand(200)],
  ['comes to its end when the oven has called already', run(3), { countdown: waiting }, undefined],
  ['goes on with the oven', stand(298), { countdown: count(300) }, goOn(300)],
  ['keeps its own rest when the oven counts something else', stand(20), { countdown: count(300) }, goOn(20)],
  ['ends after the cook', stand(30), { state: 'APPL_STATE_DONE' }, goOn(30)],
  ['doesn’t undo what somebody has just changed', run(330), { countdown: count(300) }, undefined],
  ['catches up when the app was away', run(200), { countdown: count(280), wasAway: true }, goOn(280)],
  ['isn’t cut short by the time before it', run(300), { countdown: count(2), wasAway: true }, undefined],
])('a timer of the oven %s', (_, timer, report, change) => {
  const facts = { state: 'APPL_STATE_COOKING', countdown: undefined, now: NOW, wasAway: false, ...report };
  expect(followOvenTime({ ...facts, timer: { timerId: 'bake', ...timer } })).toEqual(change);
});
