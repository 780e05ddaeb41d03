import type { UnknownAction } from '@reduxjs/toolkit';
import { onTestFinished } from 'vitest';

const STYLES = /%c|(font-weight|color|background-color|padding): ?[^;]*;/g;
/** Number of latest lines to keep for a round of the soak test. A round with an idle period writes very many. */
const MAX_LINES = 200_000;
/**
 * Number of earlier rounds whose lines are kept with those of a faulty round, because the fault's cause may be in them.
 */
const ROUNDS_BEFORE = 2;

/** More actions than this at one moment indicate an endless loop. */
const MOST_AT_ONCE = 20_000;

const REPORTS = /UPDATE|NOTIFY|HANDLE_NEW|FOLLOW_LIST|RECORDED_DATA|COMMAND_RESPONSE|_REQUEST/;

const write = (value: unknown) =>
  typeof value === 'string' ? value.replace(STYLES, '') : (JSON.stringify(value)?.slice(0, 400) ?? '');

/** Records all that is written to the console, with the simulated time. */
export function openLogbook() {
  let lines: string[] = [];
  let recentRounds: string[][] = [];
  let keptLines: string[] = [];
  const failures: string[] = [];
  const note = (...values: unknown[]) => {
    lines.push(`${new Date().toISOString().slice(11, 23)} ${values.map(write).join(' ').trim()}`);
    if (lines.length > 2 * MAX_LINES) lines = lines.slice(-MAX_LINES);
  };
  // Replace the functions without spies, which would keep every line.
  const { log, group, groupCollapsed, warn, trace, error } = console;
  onTestFinished(() => void Object.assign(console, { log, group, groupCollapsed, warn, trace, error }));
  Object.assign(console, { log: note, group: note, groupCollapsed: note, warn: note, trace: () => {} });
  // Each error is a failure: neither the app nor the simulator logs expected problems as errors here.
  console.error = (...values: unknown[]) => {
    note('ERROR', ...values);
    failures.push(values.map((value) => (value instanceof Error ? value.stack : write(value))).join(' '));
  };
  /** Time of the last dispatched action, and how many actions were dispatched before it at the same moment. */
  let lastActionAt = 0;
  let count = 0;
  function recordAction(action: UnknownAction) {
    const now = Date.now();
    count = now === lastActionAt ? count + 1 : 0;
    lastActionAt = now;
    if (count > MOST_AT_ONCE) throw new Error(`The app goes round in circles: ${action.type}`);
    if (!REPORTS.test(action.type)) note(action.type, action.payload ?? '', action.meta ?? '');
  }

  /**
   * Ends a round. Its lines, and those of the rounds before, are only kept if the round has complaints: a long run
   * writes millions of lines.
   */
  function endRound(isGood: boolean) {
    recentRounds.push(lines);
    lines = [];
    if (isGood) recentRounds = recentRounds.slice(-ROUNDS_BEFORE);
    else {
      keptLines = keptLines.concat(...recentRounds);
      recentRounds = [];
    }
  }

  return {
    note,
    recordAction,
    failures,
    endRound,
    read: () => keptLines.concat(...recentRounds, lines).join('\n'),
  };
}
export type Logbook = ReturnType<typeof openLogbook>;
