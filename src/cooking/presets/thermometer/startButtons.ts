/*
 * Picks the label of the start button from the first condition that holds: lost connections come
 * before failed sessions, and these before the number of foods. The order matters, as several
 * conditions can hold at once.
 */
import { DisconnectedStatus } from '@/cooking/setup/useMultiCookDisconnected';
import type { Translate } from '@/i18n/i18n';

interface Situation {
  disconnectedStatus: DisconnectedStatus | undefined;
  disconnectedCount: number;
  allSessionsFailed: boolean;
  someSessionFailed: boolean;
  foodCount: number;
  /** Estimated cooking time in seconds. Undefined if there are several foods, or if the settings were changed. */
  estimatedTime: number | undefined;
}

export function getStartText(t: Translate<'screens', 'presets'>, situation: Situation): string {
  const { disconnectedStatus: status, foodCount: count, estimatedTime: time } = situation;
  if (status === DisconnectedStatus.HubDisconnected) return t('reconnectHubToStart');
  if (
    status === DisconnectedStatus.AllProbesDisconnected ||
    status === DisconnectedStatus.SomeProbesDisconnected
  ) {
    return t('reconnectProbeToStart', { count: situation.disconnectedCount });
  }
  if (situation.allSessionsFailed) return t('retry');
  if (situation.someSessionFailed) return t('retryFailed', { count });
  if (count > 1) return t('startAllSessions');
  // Reached with at most one food. A time that is undefined or 0 gives the plain label, so no
  // empty estimate is shown.
  return time ? t('startSingleSession', { time }) : t('start');
}
