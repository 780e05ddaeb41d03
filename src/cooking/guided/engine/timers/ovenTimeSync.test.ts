/*
 * Runs getTimerCorrection, which reads no store and no clock, against a table of situations. Each
 * row pairs a timer with the oven's report and the change that should result, where undefined
 * means that the timer is left alone. The small builders take seconds and produce the millisecond
 * fields of timers or the second-based countdown of the oven, so a row reads in one unit.
 */
import { expect, test } from 'vitest';
import { getTimerCorrection } from './ovenTimeSync';

const NOW = 1_000_000;
const run = (left: number) => ({ endTimestamp: NOW + left * 1000 });
/**
 * Serves both as a paused timer going in and as the expected change coming out.
 */
const pausedAt = (left: number) => ({ pause: true, frozenRemainingTime: left * 1000 });
/**
 * With 0 the end equals NOW, which is how a row expects a timer to end at once.
 */
const resumedAt = (left: number) => ({
  pause: false,
  frozenRemainingTime: 0,
  startTimestamp: NOW,
  ...run(left),
});
const count = (remaining_time: number) => ({ is_running: 1, remaining_time });
/**
 * A countdown that is present but stopped means that a cooking oven waits. An undefined countdown
 * doesn't count as waiting.
 */
const waiting = { is_running: 0, remaining_time: 0 };
/**
 * Due 200 s from NOW. A timer with 199 s left is within the 10 s tolerance and counts as in sync,
 * while one with 300 s left doesn't.
 */
const expectedAlert = { id: 'turn', dueAt: NOW + 200_000 };
/**
 * Carries the id of expectedAlert, so that alert counts as still to come. Without the id, an
 * in-sync timer with more than 10 s left would be ended.
 */
const countToTurning = (remaining_time: number) => ({ ...count(remaining_time), notification_id: 'turn' });

test.each<[string, object, object, object | undefined]>([
  ['is paused while the oven waits for the user', run(298), { countdown: waiting }, pausedAt(298)],
  ['is paused while the door is open', run(200), { state: 'APPL_STATE_PAUSE' }, pausedAt(200)],
  [
    'is paused when the user opens the door seconds before its end',
    run(5),
    { state: 'APPL_STATE_PAUSE', countdown: countToTurning(7), timedStep: 'same' },
    pausedAt(7),
  ],
  ['runs to its end if the oven has already sent its alert', run(3), { countdown: waiting }, undefined],
  ['continues with the oven', pausedAt(298), { countdown: count(300) }, resumedAt(300)],
  [
    'keeps its remaining time if the oven counts something else',
    pausedAt(20),
    { countdown: count(300) },
    resumedAt(20),
  ],
  [
    'continues with an oven that sent no reports for a minute',
    pausedAt(660),
    { countdown: count(600), timedStep: 'same' },
    resumedAt(600),
  ],
  ['continues after the cook has ended', pausedAt(30), { state: 'APPL_STATE_DONE' }, resumedAt(30)],
  [
    'gets the time that was added in its last seconds',
    run(-1),
    {
      countdown: countToTurning(29),
      expectedAlert: { ...expectedAlert, dueAt: NOW - 1000 },
      timedStep: 'same',
    },
    resumedAt(29),
  ],
  [
    'isn’t restarted by the oven’s next time',
    run(-1),
    { countdown: count(300), wasOffline: true },
    undefined,
  ],
  ['keeps a change that the user has just made', run(330), { countdown: count(300) }, undefined],
  [
    'catches up after the app was in the background',
    run(200),
    { countdown: count(280), wasOffline: true },
    resumedAt(280),
  ],
  [
    'gets the time that the user has added elsewhere',
    run(199),
    { countdown: countToTurning(320), expectedAlert },
    resumedAt(320),
  ],
  [
    'is cut to a few seconds if the user has shortened it elsewhere',
    run(199),
    { countdown: countToTurning(5), expectedAlert, timedStep: 'same' },
    resumedAt(5),
  ],
  [
    'ends if the user has ended the oven’s time elsewhere',
    run(199),
    { countdown: waiting, expectedAlert },
    resumedAt(0),
  ],
  [
    'ends if the oven sent its alert while the app was closed',
    run(199),
    { countdown: waiting, timedStep: 'later' },
    resumedAt(0),
  ],
  ['isn’t ended by the oven’s previous time', run(300), { countdown: waiting, expectedAlert }, pausedAt(300)],
  [
    'is paused when the oven aborts the cook',
    run(200),
    { state: 'APPL_STATE_ERROR', countdown: undefined, expectedAlert },
    pausedAt(200),
  ],
  [
    'stays paused when the oven has given up waiting for the user',
    pausedAt(65),
    { state: 'APPL_STATE_ERROR' },
    undefined,
  ],
  [
    'is reset while the oven preheats again',
    { ...run(100), duration: 360_000 },
    { state: 'APPL_STATE_PREHEAT', countdown: count(360), expectedAlert },
    pausedAt(360),
  ],
  [
    'isn’t shortened by the oven’s previous time',
    run(300),
    { countdown: count(2), wasOffline: true },
    undefined,
  ],
  [
    'doesn’t follow another timer of the oven',
    run(300),
    { countdown: count(60), timedStep: 'other', wasOffline: true },
    undefined,
  ],
])('a timer that the oven also counts %s', (_, timer, report, change) => {
  // With neither an absence nor an expected alert, a running timer isn't matched to the oven's
  // time: 330 s against 300 s stays unchanged.
  const baseReport = {
    state: 'APPL_STATE_COOKING',
    countdown: undefined,
    timedStep: undefined,
    wasOffline: false,
  };
  // The row's report is spread last so that it can override these defaults.
  const input = { ...baseReport, now: NOW, ...report };
  expect(getTimerCorrection({ ...input, timer: { timerId: 'bake', ...timer } })).toEqual(change);
});
