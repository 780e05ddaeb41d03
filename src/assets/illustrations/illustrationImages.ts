/*
 * Combines the general illustrations with three pictures from `errors` in one table, where
 * `no-internet` gets the name `noInternet` and its original key is left out.
 */
import { errors } from '@/assets/pictures/errors';
import { illustrations } from '@/assets/pictures/illustrations';

const { 'no-internet': noInternet, ...others } = illustrations;

/** Pictures for the older screens. */
export const illustrationImages = {
  ...others,
  noInternet,
  tempUnusuallyHigh: errors['TP21-6-WIFI/tempUnusuallyHigh'],
  tempUnusualPreheat: errors['TP21-6-WIFI/tempUnusualPreheat'],
  timerRunning: errors.timerRunning,
};
export type DeprecatedIllustrationName = keyof typeof illustrationImages;
