import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';

/** Orders for appliances go there as they are written. */
const ORDERS = ['actions', 'stop_actions', 'value'];
/** Of these, null says something: the recipe needs no appliance. */
const TELLING_NULLS = ['device_used'];

const incomplete = new WeakSet<object>();
const reported = new Set<string>();

/** Whether all of a list could be read. Else it may add something, but what it lacks may well be there. */
export const isWhole = (list: readonly unknown[]): boolean => !incomplete.has(list);

/** Says of a list that there is more than it holds, or than its records do. */
export const noteGaps = (list: readonly unknown[]): void => void incomplete.add(list);

/** Numbers may come as texts. Nulls between them are gaps in a graph. */
const isMeasured = (item: unknown) =>
  typeof item === 'number' || (typeof item === 'string' && item !== '' && Number.isFinite(Number(item)));

function report(place: string): void {
  if (reported.has(place)) return;
  reported.add(place);
  const error = new Error(`A list of the cloud has null for a record: ${place}`);
  systemLog.warn(error.message);
  sentryCaptureException({ error, tags: { functionName: 'takeOutNulls' } });
}

function mendList(list: unknown[], place: readonly string[]): void {
  if (!list.includes(null) || list.some(isMeasured)) return;
  const sound = list.filter((item) => item !== null);
  // What was never measured is a list of nulls, too.
  if (sound.length > 0) report(place.join('.'));
  for (const [index, item] of sound.entries()) list[index] = item;
  list.length = sound.length;
  noteGaps(list);
}

interface Options {
  /** Where the answer comes from, for the report. */
  source: string;
  /** Whether a null member counts as absent. */
  hasNoNulls?: boolean;
}

/** `place` is where the value stands, and is written out for a report only: answers may hold thousands of records. */
function mend(value: unknown, place: string[], hasNoNulls: boolean): void {
  if (Array.isArray(value)) {
    mendList(value, place);
    for (const item of value) mend(item, place, hasNoNulls);
  } else if (isRecord(value)) {
    for (const name of Object.keys(value)) {
      const member = value[name];
      if (member === null && hasNoNulls && !TELLING_NULLS.includes(name)) delete value[name];
      if (member === null || typeof member !== 'object') continue;
      place.push(name);
      mend(member, place, hasNoNulls && !ORDERS.includes(name));
      place.pop();
    }
  }
}

/**
 * Takes the nulls out of an answer's lists of records, once as it comes in: the views that draw or count them would fail for
 * the sake of one. The answer is changed, not copied.
 */
export function takeOutNulls<Answer>(answer: Answer, { source, hasNoNulls = false }: Options): Answer {
  mend(answer, [source], hasNoNulls);
  return answer;
}
