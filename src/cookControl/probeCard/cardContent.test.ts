/*
 * Checks the pure functions that choose a card's time text and its air temperature alert. The time
 * cases change single fields of a neutral cook and pass the returned key and values through the
 * real translations, so a changed wording or time format fails here too. The alert cases build a
 * session from two rules and one status entry, which the function has to join by
 * `notification_id`.
 */
import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { i18n } from '@/i18n/i18n';
import { getAmbientAlert, getTimeText } from './cardContent';

const t = i18n.bind('components', 'probeDisplayCard');

/**
 * Gives no text by itself: there is a next step, but no time until it.
 */
const cook = {
  timerInSeconds: undefined,
  isResting: false,
  isCalculating: false,
  hasNextStep: true,
  remainingTime: undefined,
};

// 545 s are 9 × 60 + 5, so 9:05. 4500 s stay 75:00, because minutes are the largest unit of a
// timer, while the estimate of 3900 s is split into 1h 5m.
test.each<[text: string | undefined, Partial<Parameters<typeof getTimeText>[0]>]>([
  ['9:05', { timerInSeconds: 545, isResting: true, isCalculating: true }],
  // The resting time is over, but the hub hasn't reported this yet. The text stays at 0:00.
  ['0:00', { timerInSeconds: -3, isResting: true }],
  [undefined, { timerInSeconds: 545, isCalculating: true }],
  ['Flip in 75:00', { timerInSeconds: 4500, remainingTime: 4500 }],
  ['Calculating...', { isCalculating: true, remainingTime: 600 }],
  [undefined, { hasNextStep: false, remainingTime: 600 }],
  [undefined, {}],
  ['Flip in < 1m', { remainingTime: 59 }],
  ['Flip in 1m', { remainingTime: 60 }],
  ['Flip in 1h 5m', { remainingTime: 3900 }],
])('the time text is "%s" for %o', (text, times) => {
  const shown = getTimeText({ ...cook, ...times });
  // `shown &&` lets cases without a text compare undefined directly, without translating anything.
  expect(shown && t(shown.key, { notificationCategory: Category.FLIP_FOOD, ...shown.values })).toBe(text);
});

test.each([
  ['rise', 'hot', { condition_status: 1, is_running: 1 }],
  ['drop', 'cold', { condition_status: 1, is_running: 1 }],
  [undefined, 'hot', { condition_status: 1, is_running: 0 }],
  [undefined, 'hot', { condition_status: 0, is_running: 1 }],
])(
  'the air temperature alert is "%s" if the rule "%s" has the status %o',
  (expected, notification_id, status) => {
    const session = {
      session_notifications: [
        { notification_id: 'hot', notification_category: Category.AMBIENT_RISE },
        { notification_id: 'cold', notification_category: Category.AMBIENT_DROP },
      ],
      session_notification_status: [{ notification_id, ...status }],
    };
    expect(getAmbientAlert(session)).toBe(expected);
  },
);
