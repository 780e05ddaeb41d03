import { memo } from 'react';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { getTimeInSecond } from '@/base/time/timestamps';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

const prefixes = {
  components: ['components', 'ovenActiveCook'],
  overheat: ['portal', 'globalErrorDrawer.probeOverheat'],
  probeDisconnected: ['portal', 'globalErrorDrawer.probeDisconnected'],
  idleWarning: ['portal', 'globalErrorDrawer.idleWarning'],
  closeDoor: ['portal', 'globalErrorDrawer.closeDoor'],
  localAckRequired: ['portal', 'globalErrorDrawer.localAckRequired'],
  localAckWarning: ['portal', 'globalErrorDrawer.localAckWarning'],
} as const;

/** Format of a time in minutes and seconds, for example 10:05. Hours are shown as minutes. */
export const clockFormat = {
  largestUnit: 'minute',
  minutes: 'numeric',
  minutesDisplay: 'always',
  seconds: '2-digit',
  secondsDisplay: 'always',
};

export interface CookEndingTimerProps {
  /** Time until the oven ends the cook, in seconds, as reported at `processTimestamp`. */
  remainingTime?: number;
  /** When the oven reported `remainingTime`, in ms. */
  processTimestamp: number;
  /** Selects the texts around the time. */
  origin?: keyof typeof prefixes;
  timerColor?: ColorName;
  /** Name of the oven. Undefined if the user has only one. */
  ovenName?: string;
}

/**
 * Counts down the time in which the user can still prevent the oven from ending the cook. Nothing happens in the app at
 * 0: only the oven can end the cook.
 */
export const CookEndingTimer = memo(function CookEndingTimer({
  remainingTime,
  processTimestamp,
  origin = 'components',
  timerColor = 'textDestructiveSecondary',
  ovenName,
}: CookEndingTimerProps) {
  const [namespace, keyPrefix] = prefixes[origin];
  const { t } = useTranslation(namespace, { keyPrefix: keyPrefix as string });
  const timestamp = useActiveClock(remainingTime !== undefined) ?? Date.now();
  const seconds =
    getTimeInSecond({
      remainingSecond: remainingTime,
      currentTimestamp: timestamp,
      stateTimestamp: processTimestamp,
    }) ?? 0;
  const time = seconds < VALID_COOK_TIME_LIMIT_SEC ? Math.max(0, seconds) : 0;
  return (
    <Typography variant="headline" color="textPrimary" textAlign="center">
      <Trans
        t={t}
        i18nKey="cookEnding"
        values={{ time, ...clockFormat, ...getNamedVariantValues(ovenName) }}
        components={[<Typography key="time" variant="headline" color={timerColor} />]}
      />
    </Typography>
  );
});
