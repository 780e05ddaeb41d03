import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';

/** Fields with commands for appliances. They must stay unchanged. */
const COMMAND_FIELDS = ['actions', 'stop_actions', 'value'];
/** Fields in which null is kept, because it has a meaning: the recipe needs no appliance. */
const NULLABLE_FIELDS = ['device_used'];

const incomplete = new WeakSet<object>();
const reported = new Set<string>();

/** Whether a list is complete. If it isn't, an item that is missing in it may still exist. */
export const isCompleteList = (list: readonly unknown[]): boolean => !incomplete.has(list);

/** Marks a list as incomplete, because it lacks items or its items lack data. */
export const markIncomplete = (list: readonly unknown[]): void => void incomplete.add(list);

/**
 * Whether the item is a measured value, which may also be written as text. Nulls between measured values are kept as
 * gaps in a graph.
 */
const isMeasured = (item: unknown) =>
  typeof item === 'number' || (typeof item === 'string' && item !== '' && Number.isFinite(Number(item)));

function report(place: string): void {
  if (reported.has(place)) return;
  reported.add(place);
  const error = new Error(`A list from the cloud contains null instead of a record: ${place}`);
  systemLog.warn(error.message);
  sentryCaptureException({ error, tags: { functionName: 'removeNulls' } });
}

function removeNullItems(list: unknown[], place: readonly string[]): void {
  if (!list.includes(null) || list.some(isMeasured)) return;
  const items = list.filter((item) => item !== null);
  // Don't report a list of nulls only. It may be a graph without measured values.
  if (items.length > 0) report(place.join('.'));
  for (const [index, item] of items.entries()) list[index] = item;
  list.length = items.length;
  markIncomplete(list);
}

interface Options {
  /** Origin of the response, for reports. */
  source: string;
  /** Whether to remove null members of records, too. */
  removesNullMembers?: boolean;
}

/** `place` is the path to the value. It is only joined for reports, because responses may have thousands of records. */
function removeNullsInside(value: unknown, place: string[], removesNullMembers: boolean): void {
  if (Array.isArray(value)) {
    removeNullItems(value, place);
    for (const item of value) removeNullsInside(item, place, removesNullMembers);
  } else if (isRecord(value)) {
    for (const name of Object.keys(value)) {
      const member = value[name];
      if (member === null && removesNullMembers && !NULLABLE_FIELDS.includes(name)) delete value[name];
      if (member === null || typeof member !== 'object') continue;
      place.push(name);
      removeNullsInside(member, place, removesNullMembers && !COMMAND_FIELDS.includes(name));
      place.pop();
    }
  }
}

/**
 * Removes nulls from the lists of a response. Views that render or count the items would fail on them. Changes the
 * response itself.
 */
export function removeNulls<Answer>(answer: Answer, { source, removesNullMembers = false }: Options): Answer {
  removeNullsInside(answer, [source], removesNullMembers);
  return answer;
}
