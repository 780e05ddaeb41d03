/** Intervals in ms at which connected appliances report. */

/** Longest time between two reports of a hub with a running cook. */
export const HUB_REPORT_INTERVAL_MS = 10_000;

/**
 * Time without a report after which a cooking appliance, or the phone, counts as having been offline. Normally there
 * are several reports a minute.
 */
export const OFFLINE_AFTER_MS = 20_000;

/** Longest time between two reports of any appliance with a cook. After its cook, an oven reports once a minute. */
export const MAX_REPORT_INTERVAL_MS = 75_000;
