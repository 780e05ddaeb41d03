/*
 * Checks which status tag getStatusFlags and getStatusLook pick together for given facts about a
 * cook. Each row of the table names a situation, the facts that differ from a quiet cook, and the
 * text key expected. The helper judge fills in the other facts, and the single test body turns the
 * resulting flags into a text, or into false when no tag is due. Several rows set two problems at
 * once, and so pin down which one wins.
 */
import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getStatusFlags, getStatusLook } from './cookingStatus';

type Facts = Parameters<typeof getStatusFlags>[0];
/**
 * The type never fits every parameter type, so one empty object serves as errors, cook and wifi.
 * Any field read from it is undefined and so counts as not set.
 */
const no = {} as never;

/**
 * Loosens the three nested objects so that a row can list just the fields it needs. The compiler
 * therefore doesn't check the field names in them.
 */
type Changes = Partial<Omit<Facts, 'errors' | 'cook' | 'wifi'>> & {
  errors?: object;
  cook?: object;
  wifi?: object;
};

/**
 * The row's facts are spread last and replace whole entries, even with undefined: internalTemp:
 * undefined removes the default of 120.
 */
const judge = (facts: Changes) =>
  getStatusFlags({
    rules: [
      { notification_id: 'rise', notification_category: Category.AMBIENT_RISE },
      { notification_id: 'drop', notification_category: Category.AMBIENT_DROP },
    ],
    statuses: undefined,
    errors: no,
    cook: no,
    wifi: no,
    internalTemp: 120,
    ambientTemp: 300,
    isPanelOpen: false,
    isHot: false,
    ...(facts as Partial<Facts>),
  });

/**
 * The stopped 'drop' entry comes first on purpose: alert('drop') yields two entries with the same
 * id, and the running second one must still count.
 */
const alert = (notification_id: string, is_running = 1): Changes => ({
  statuses: [
    { notification_id: 'drop', condition_status: 1, is_running: 0 },
    { notification_id, condition_status: 1, is_running },
  ],
});
const open = { isPanelOpen: true };
const noInternet = { isNoInternetWarning: true };

// Rows with and without the open panel form pairs: a lost internet connection gives a tag with the
// panel open, but none with it closed unless showWarningBanner is set. The rows at 31.9 and 32 fix
// the freezing limit: 32 itself gives no warning.
test.each<[string, Changes, string | undefined]>([
  ['nothing is wrong', {}, undefined],
  [
    'the phone is offline',
    { ...open, ...alert('rise'), cook: { isAppDisconnected: true } },
    'deviceDisconnected',
  ],
  ['the phone is offline and the page says so itself', { cook: { isAppDisconnected: true } }, undefined],
  ['the hub is lost', { ...open, cook: { isHubDisconnected: true } }, 'hubDisconnected'],
  [
    'the probe is lost and broken',
    { ...open, cook: { isProbeDisconnected: true }, errors: { isSensorFail: true } },
    'probeDisconnected',
  ],
  ['the sensor has failed', { ...open, errors: { isSensorFail: true, isOverheat: true } }, 'sensorFail'],
  ['the probe is too hot', { ...open, errors: { isOverheat: true, hasInsertionWarning: true } }, 'overheat'],
  ['the probe sits badly', { ...open, errors: { hasInsertionWarning: true } }, 'insertionWarning'],
  ['that was put away', { errors: { showInsertionWarningBanner: true } }, 'insertionWarning'],
  ['the air warms up', alert('rise'), 'ambientRise'],
  ['the air cools down', alert('drop'), 'ambientDrop'],
  ['the air has calmed down', alert('rise', 0), undefined],
  ['the internet is gone', { ...open, wifi: noInternet }, 'noInternetTitle'],
  ['that was put away, too', { wifi: { ...noInternet, showWarningBanner: true } }, 'noInternetTitle'],
  ['the page says it itself', { wifi: noInternet }, undefined],
  ['the clock is wrong', { ...open, wifi: { isTimeDriftWarning: true } }, 'timeDriftTitle'],
  ['the cloud is gone', { ...open, wifi: { isCloudDisconnectedWarning: true } }, 'cloudDisconnectedTitle'],
  ['it is icy', { ambientTemp: 31.9, isHot: true }, 'belowFreezeWarning'],
  ['it is 32 °F', { ambientTemp: 32, internalTemp: undefined }, undefined],
  ['the probe is hot', { isHot: true }, 'hotAlert'],
  ['the page warns of the heat itself', { isHot: true, errors: { isOverheat: true } }, undefined],
])('the tag when %s', (_, facts, text) => {
  const flags = judge(facts);
  // A row without a text expects exactly false, because && then stops at shouldShowStatus. An
  // undefined flag would fail toBe.
  expect(flags.shouldShowStatus && getStatusLook(flags).text).toBe(text ?? false);
});
