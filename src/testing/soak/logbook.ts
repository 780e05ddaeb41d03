import type { UnknownAction } from '@reduxjs/toolkit';
import { onTestFinished } from 'vitest';

const STYLES = /%c|(font-weight|color|background-color|padding): ?[^;]*;/g;
/** The latest lines; a long run writes millions. */
const MAX_LINES = 200_000;

/** More actions at one moment never end, and nobody could use the phone any more. */
const MOST_AT_ONCE = 20_000;

const REPORTS = /UPDATE|NOTIFY|HANDLE_NEW|FOLLOW_LIST|RECORDED_DATA|COMMAND_RESPONSE|_REQUEST/;

const write = (value: unknown) =>
  typeof value === 'string' ? value.replace(STYLES, '') : (JSON.stringify(value)?.slice(0, 400) ?? '');

/** Keeps what everybody writes to the console, with the time of the kitchen. */
export function openLogbook() {
  let lines: string[] = [];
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

  return { note, hear, failures, read: () => lines.join('\n') };
}
