/** How often appliances report while somebody hears them, in ms. */

/** A hub that cooks does so every ten seconds, or more often. */
export const HUB_REPORT_MS = 10_000;

/** What cooks is heard several times a minute. A phone that has heard nothing for longer was away, or the appliance was. */
export const AWAY_MS = 20_000;

/** An oven whose cook is over is heard once a minute, and nothing else that has a cook is silent for longer. */
export const SILENT_MS = 75_000;
