import { memo } from 'react';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { getTimeInSecond } from '@/base/time/timestamps';
import { byName } from '@/i18n/byName';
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

/** 10:05, also for an hour and more. */
export const clockFormat = {
  largestUnit: 'minute',
  minutes: 'numeric',
  minutesDisplay: 'always',
  seconds: '2-digit',
  secondsDisplay: 'always',
};

export interface CookEndingTimerProps {
  /** Seconds, as the oven reported them at `processTimestamp`. */
  remainingTime?: number;
  /** In ms. */
  processTimestamp: number;
  /** Which words stand around the time. */
  origin?: keyof typeof prefixes;
  timerColor?: ColorName;
  /** The oven's, where the user has several. */
  ovenName?: string;
}

/** Says when the oven ends the cook unless somebody does something. At 0 the oven decides. */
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
        values={{ time, ...clockFormat, ...byName(ovenName) }}
        components={[<Typography key="time" variant="headline" color={timerColor} />]}
      />
    </Typography>
  );
});
