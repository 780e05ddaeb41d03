import { isKnownTime } from '@/base/catalogue/probeDisplay';
import { i18n } from '@/i18n/i18n';

/**
 * Kinds of reminders of a cook's next step, with their texts. Those with `sendOnlyOnce` are for the last minutes before
 * the step.
 */
const reminders = {
  noValidCookTime: { variant: 0, title: undefined, body: 'notificationNoValidCookTime', sendOnlyOnce: false },
  promptUser: { variant: 1, title: undefined, body: 'notificationPrompt', sendOnlyOnce: false },
  preStep: {
    variant: 2,
    title: 'notificationPreStepTitle',
    body: 'notificationPreStep',
    sendOnlyOnce: true,
  },
  step: { variant: 3, title: 'notificationStepTitle', body: 'notificationStep', sendOnlyOnce: true },
} as const;

const promptVariant = reminders.promptUser.variant;

/** Delay of the reminder if the length of the step is unknown. */
const UNKNOWN_DELAY_SEC = 300;
/**
 * If a step is due within this time, only one more reminder comes, shortly before the step. If the step is further
 * ahead, the next reminder comes at half of the remaining time.
 */
const NEAR_SEC = 300;
const ANNOUNCED_BEFORE_SEC = 60;
const SHORTEST_SEC = 2;

function plan(time: number | undefined): [keyof typeof reminders, delayInSeconds: number] {
  if (time === undefined) return ['noValidCookTime', UNKNOWN_DELAY_SEC];
  if (time > NEAR_SEC) return ['promptUser', Math.floor(time / 2)];
  if (time < SHORTEST_SEC) return ['step', SHORTEST_SEC];
  const early = time - ANNOUNCED_BEFORE_SEC;
  return ['preStep', early >= SHORTEST_SEC ? early : time];
}

/** Makes an instruction fit into a sentence: "Remove From Heat" becomes "remove from heat". */
const toSentencePart = (instruction: string): string =>
  instruction
    .replace(/(\p{Ll})(?=\p{Lu})|(\p{L})(?=\p{N})|(\p{N})(?=\p{L})/gu, '$& ')
    .replace(/[^\p{L}\p{M}\p{N}'’]+/gu, ' ')
    .trim()
    .toLowerCase();

interface CookTimes {
  /** Remaining time of the current step, in seconds. */
  stepRemainingTime: number | undefined;
  /** Remaining time of the whole cook, in seconds. */
  totalRemainingTime: number | undefined;
  /** What to do when the step is due. */
  instruction: string;
}

/** Returns the delay and the text of the next reminder of a cook's step. */
export function calculateScheduledNotificationParams({
  stepRemainingTime,
  totalRemainingTime,
  instruction,
}: CookTimes) {
  const [name, delayInSeconds] = plan([stepRemainingTime, totalRemainingTime].find(isKnownTime));
  const { variant, title, body, sendOnlyOnce } = reminders[name];
  const t = i18n.bind('components', 'thermometer');
  const texts = { title: title ? t(title) : '', body: t(body, { instruction: toSentencePart(instruction) }) };
  return { delayInSeconds, content: { ...texts, sendOnlyOnce }, variant };
}

/**
 * Returns all reminders until the step, in order. They are scheduled together, because the app may be closed when the
 * first one fires.
 */
export function planReminders(times: CookTimes) {
  const first = calculateScheduledNotificationParams(times);
  const planned = [first];
  const time = [times.stepRemainingTime, times.totalRemainingTime].find(isKnownTime) ?? 0;
  for (let last = first; last.variant === promptVariant; ) {
    const elapsedSec = last.delayInSeconds;
    const next = calculateScheduledNotificationParams({ ...times, stepRemainingTime: time - elapsedSec });
    last = { ...next, delayInSeconds: elapsedSec + next.delayInSeconds };
    planned.push(last);
  }
  return planned;
}
