/*
 * Checks which tag the page shows for a given mix of problems. Each row of the table changes a
 * cook in which nothing is wrong, and `getFlags` turns the result into flags. The test then
 * compares the text that is chosen from these flags, or the absence of a tag. Rows with several
 * problems at once also fix which of them wins.
 */
import { expect, test } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getStatusAppearance, getStatusFlags } from './statusFlags';

type Input = Parameters<typeof getStatusFlags>[0];
/**
 * Every flag that is read from this object is undefined and so counts as not set.
 */
const no = {} as never;

/**
 * Loosens the three nested objects, so that a row names just the flags that matter to it.
 */
type Changes = Partial<Omit<Input, 'errors' | 'cook' | 'wifi'>> & {
  errors?: object;
  cook?: object;
  wifi?: object;
};

/**
 * The changes are merged at the top level only: a row's `errors` replaces the whole default
 * object. The default temperatures, 120 and 300, are far above freezing, so they add no warning.
 */
const getFlags = (changes: Changes) =>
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
    ...(changes as Partial<Input>),
  });

/**
 * The list starts with an alert about falling temperature that no longer runs and has to be passed
 * over. `alert('rise')` thus leaves only the second entry running, and `alert('rise', 0)` leaves
 * none.
 */
const alert = (notification_id: string, is_running = 1): Changes => ({
  statuses: [
    { notification_id: 'drop', condition_status: 1, is_running: 0 },
    { notification_id, condition_status: 1, is_running },
  ],
});
const open = { isPanelOpen: true };
const noInternet = { isNoInternetWarning: true };

// An undefined text means that no tag is expected.
test.each<[string, Changes, string | undefined]>([
  ['nothing is wrong', {}, undefined],
  [
    'the phone is offline',
    { ...open, ...alert('rise'), cook: { isAppDisconnected: true } },
    'deviceDisconnected',
  ],
  ['the phone is offline and the page shows it already', { cook: { isAppDisconnected: true } }, undefined],
  ['the hub is offline', { ...open, cook: { isHubDisconnected: true } }, 'hubDisconnected'],
  [
    'the phone has lost its connection to the cloud',
    { ...open, ...alert('rise'), cook: { isCloudLost: true } },
    'cloudDisconnectedTitle',
  ],
  [
    'the phone has lost its connection to the cloud because its clock is wrong',
    { ...open, cook: { isCloudLost: true, hasTimeDrift: true } },
    'timeDriftTitle',
  ],
  [
    'the probe is disconnected and broken',
    { ...open, cook: { isProbeDisconnected: true }, errors: { isSensorFail: true } },
    'probeDisconnected',
  ],
  ['the sensor has failed', { ...open, errors: { isSensorFail: true, isOverheat: true } }, 'sensorFail'],
  ['the probe is too hot', { ...open, errors: { isOverheat: true, hasInsertionWarning: true } }, 'overheat'],
  ['the probe is inserted badly', { ...open, errors: { hasInsertionWarning: true } }, 'insertionWarning'],
  [
    'the banner about a badly inserted probe was dismissed',
    { errors: { showInsertionWarningBanner: true } },
    'insertionWarning',
  ],
  ['the air warms up', alert('rise'), 'ambientRise'],
  ['the air cools down', alert('drop'), 'ambientDrop'],
  ['the air temperature is steady again', alert('rise', 0), undefined],
  ['there is no internet connection', { ...open, wifi: noInternet }, 'noInternetTitle'],
  [
    'the banner about the internet connection was dismissed',
    { wifi: { ...noInternet, showWarningBanner: true } },
    'noInternetTitle',
  ],
  ['the page already shows that there is no internet connection', { wifi: noInternet }, undefined],
  ['the clock is wrong', { ...open, wifi: { isTimeDriftWarning: true } }, 'timeDriftTitle'],
  [
    'there is no connection to the cloud',
    { ...open, wifi: { isCloudDisconnectedWarning: true } },
    'cloudDisconnectedTitle',
  ],
  ['the air is below freezing', { ambientTemp: 31.9, isHot: true }, 'belowFreezeWarning'],
  ['the air is at 32 °F', { ambientTemp: 32, internalTemp: undefined }, undefined],
  ['the probe is hot', { isHot: true }, 'hotAlert'],
  ['the page already warns of the heat', { isHot: true, errors: { isOverheat: true } }, undefined],
])('the tag when %s', (_, changes, text) => {
  const flags = getFlags(changes);
  // Without a tag the left side is false, not undefined, hence the `?? false`.
  // `getStatusAppearance` must not be asked in that case, because it returns the heat warning when
  // no flag is set.
  expect(flags.shouldShowStatus && getStatusAppearance(flags).text).toBe(text ?? false);
});
