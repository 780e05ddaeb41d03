import { isKnownTime } from '@/base/catalogue/probeDisplay';
import { i18n } from '@/i18n/i18n';

/** Kinds of reminders of a cook's next step, with their texts. Where it is known when the step comes, it is said once. */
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

/** When nobody knows how long the step takes. */
const UNKNOWN_DELAY_SEC = 300;
/** From here on the step is near enough to be announced. */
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

/** "Remove From Heat" within a sentence. */
const toWords = (instruction: string): string =>
  instruction
    .replace(/(\p{Ll})(?=\p{Lu})|(\p{L})(?=\p{N})|(\p{N})(?=\p{L})/gu, '$& ')
    .replace(/[^\p{L}\p{M}\p{N}'’]+/gu, ' ')
    .trim()
    .toLowerCase();

interface CookTimes {
  /** Seconds, of the current step. */
  stepRemainingTime: number | undefined;
  /** Seconds, of the whole cook. */
  totalRemainingTime: number | undefined;
  /** What is to be done then. */
  instruction: string;
}

/** When to remind somebody of a cook's next step, and in which words. */
export function calculateScheduledNotificationParams({
  stepRemainingTime,
  totalRemainingTime,
  instruction,
}: CookTimes) {
  const [name, delayInSeconds] = plan([stepRemainingTime, totalRemainingTime].find(isKnownTime));
  const { variant, title, body, sendOnlyOnce } = reminders[name];
  const t = i18n.bind('components', 'thermometer');
  const texts = { title: title ? t(title) : '', body: t(body, { instruction: toWords(instruction) }) };
  return { delayInSeconds, content: { ...texts, sendOnlyOnce }, variant };
}

/**
 * All reminders until the step, the first one first. The phone's diary gets them at once: nobody knows whether the app still
 * runs when the first has rung.
 */
export function planReminders(times: CookTimes) {
  const first = calculateScheduledNotificationParams(times);
  const planned = [first];
  const time = [times.stepRemainingTime, times.totalRemainingTime].find(isKnownTime) ?? 0;
  for (let last = first; last.variant === promptVariant; ) {
    const passed = last.delayInSeconds;
    const next = calculateScheduledNotificationParams({ ...times, stepRemainingTime: time - passed });
    last = { ...next, delayInSeconds: passed + next.delayInSeconds };
    planned.push(last);
  }
  return planned;
}
