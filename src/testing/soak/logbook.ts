import type { UnknownAction } from '@reduxjs/toolkit';
import { onTestFinished } from 'vitest';

const STYLES = /%c|(font-weight|color|background-color|padding): ?[^;]*;/g;
/** Of a round. The latest lines; one with a night in it writes very many. */
const MAX_LINES = 200_000;
/** A complaint may come from what happened a little earlier. */
const ROUNDS_BEFORE = 2;

/** More actions at one moment never end, and nobody could use the phone any more. */
const MOST_AT_ONCE = 20_000;

const REPORTS = /UPDATE|NOTIFY|HANDLE_NEW|FOLLOW_LIST|RECORDED_DATA|COMMAND_RESPONSE|_REQUEST/;

const write = (value: unknown) =>
  typeof value === 'string' ? value.replace(STYLES, '') : (JSON.stringify(value)?.slice(0, 400) ?? '');

/** Keeps what everybody writes to the console, with the time of the kitchen. */
export function openLogbook() {
  let lines: string[] = [];
  let lately: string[][] = [];
  let kept: string[] = [];
  const failures: string[] = [];
  const note = (...values: unknown[]) => {
    lines.push(`${new Date().toISOString().slice(11, 23)} ${values.map(write).join(' ').trim()}`);
    if (lines.length > 2 * MAX_LINES) lines = lines.slice(-MAX_LINES);
  };
  // No spies: these would remember all that was ever written.
  const { log, group, groupCollapsed, warn, trace, error } = console;
  onTestFinished(() => void Object.assign(console, { log, group, groupCollapsed, warn, trace, error }));
  Object.assign(console, { log: note, group: note, groupCollapsed: note, warn: note, trace: () => {} });
  // Nobody writes here what is to be expected: neither the app's channels nor the simulator.
  console.error = (...values: unknown[]) => {
    note('ERROR', ...values);
    failures.push(values.map((value) => (value instanceof Error ? value.stack : write(value))).join(' '));
  };
  /** Also notes what is dispatched, as far as it isn't an appliance's report. */
  let moment = 0;
  let count = 0;
  function hear(action: UnknownAction) {
    const now = Date.now();
    count = now === moment ? count + 1 : 0;
    moment = now;
    if (count > MOST_AT_ONCE) throw new Error(`The app goes round in circles: ${action.type}`);
    if (!REPORTS.test(action.type)) note(action.type, action.payload ?? '', action.meta ?? '');
  }

  /** A long run writes millions of lines, of which those before a complaint are worth keeping. */
  function endRound(isGood: boolean) {
    lately.push(lines);
    lines = [];
    if (isGood) lately = lately.slice(-ROUNDS_BEFORE);
    else {
      kept = kept.concat(...lately);
      lately = [];
    }
  }

  return { note, hear, failures, endRound, read: () => kept.concat(...lately, lines).join('\n') };
}
export type Logbook = ReturnType<typeof openLogbook>;
