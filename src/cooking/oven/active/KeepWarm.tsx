/*
 * Renders the keep-warm card from the oven's reported warm time and lets the user add cook time or
 * end the cook. KeepWarm finds the device's session in the store and passes its id to the hooks
 * that join, extend and end the cook, then hands the resulting buttons to FinishedCard. On mount
 * it marks the session as celebrated, the same flag that getActiveCook uses to tell finished from
 * kept warm. TimeSubtitle runs the clock itself, so a tick doesn't render the whole card again.
 */
import { memo, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { secondsToTimeText } from '@/base/time/durations';
import { getTimeInSecond } from '@/base/time/timestamps';
import { useEndConfirmation } from '@/cooking/setup/useEndConfirmation';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { CookingMethodSettings } from '@/state/device/cookReports';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { processSessionIdSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import { FinishedCard, fillingButton, SHOW_ADD_TIME_BUTTON_THRESHOLD } from './FinishedCard';
import { type CookAnalytics, logCookClick } from './logCookClick';
import { useAddTime } from './useAddTime';
import { useEndOvenCook } from './useEndOvenCook';
import { useJoinCook } from './useJoinCook';

interface Warmth {
  /** Seconds for which the food had been kept warm at `processTimestamp` (ms). */
  elapsedTime: number | undefined;
  processTimestamp: number;
}

interface Props extends Warmth {
  deviceId: string;
  cookingMethod: CookingMethodSettings['cooking_method'];
  segments: readonly number[];
  analytics?: CookAnalytics;
}

/** Card of finished food that the oven keeps warm. */
export const KeepWarm = memo(function KeepWarm({
  deviceId,
  cookingMethod,
  processTimestamp,
  elapsedTime = 0,
  segments,
  analytics,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenKeepWarm' });
  const sessionId = useAppSelector((state) => processSessionIdSelector(state, { deviceId })) ?? '';
  const isCelebrated = useAppSelector(
    (state) => !!sessionDetailBySessionIdSelector(state, { sessionId })?.hasShownConfetti,
  );
  const { updateSessionDetail } = useSliceActions('Process');
  const { endCook, isEnding } = useEndOvenCook({ deviceId, sessionId });
  const people = useJoinCook({ deviceId, sessionId });
  const confirmEnd = useEndConfirmation({ deviceId, sessionId });
  const adding = useAddTime({ deviceId, sessionId, analytics, content: 'keep_warm' });
  // Either action disables both buttons, so the user can't end a cook while time is being added to
  // it, or the reverse.
  const isBusy = adding.isLoading || isEnding;

  // Does nothing without a session or if the flag is already set, so mounting the card again
  // doesn't update the store needlessly.
  const markCelebrated = useEffectEvent(() => {
    if (sessionId && !isCelebrated) updateSessionDetail({ sessionId, session: { hasShownConfetti: true } });
  });
  useEffect(() => markCelebrated(), []);

  // Runs directly if the cook is the user's own, otherwise as the callback of confirmEnd. The
  // click is logged without waiting for the outcome of endCook.
  function finish() {
    endCook();
    logCookClick(analytics, { component_name: ComponentNames.cook_complete });
  }

  // The button for more time depends on the reported time, not on the running clock: it is there
  // at 599 s and becomes `false` at 600 s. FinishedCard drops the `false` with Children.toArray,
  // so the finish button then has the row to itself.
  const buttons = [
    elapsedTime < SHOW_ADD_TIME_BUTTON_THRESHOLD && (
      <Button
        key="more"
        variant="quaternary"
        disabled={isBusy}
        actionKey="cookOn"
        onPress={() => void adding.askForTime({ cooking_method: cookingMethod })}
        style={fillingButton}
      >
        {t('button', { cookingMethod })}
      </Button>
    ),
    <Button
      key="finish"
      variant="primary"
      disabled={isBusy}
      actionKey="finish"
      onPress={() => (people.isOwn ? finish() : confirmEnd(finish))}
      style={fillingButton}
    >
      {t('secondaryButton')}
    </Button>,
  ];

  return (
    <FinishedCard {...{ segments, people, buttons }}>
      <View>
        <Typography variant="headline" color="textPrimary" textAlign="center">
          {t('cookComplete')}
        </Typography>
        <Typography
          role="heading"
          aria-level={2}
          variant="largeTitle"
          mode="bold"
          color="textPrimary"
          textAlign="center"
        >
          {t('keepWarm')}
        </Typography>
        <TimeSubtitle elapsedTime={elapsedTime} processTimestamp={processTimestamp} />
      </View>
    </FinishedCard>
  );
});

/** Shows how long the food has been kept warm. */
export const TimeSubtitle = memo(function TimeSubtitle({ elapsedTime, processTimestamp }: Warmth) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenKeepWarm' });
  // The current time stands in when the clock has no value, so that the calculation below gets a
  // number in ms, like processTimestamp.
  const now = useActiveClock(elapsedTime !== undefined) ?? Date.now();
  const seconds = getTimeInSecond({
    remainingSecond: elapsedTime,
    currentTimestamp: now,
    stateTimestamp: processTimestamp,
    type: 'increment',
  });
  const time = secondsToTimeText(seconds, { showSeconds: true, compact: true, hasSpace: false });
  return (
    <Typography variant="headline" color="textSecondary" textAlign="center">
      {t('description', { time })}
    </Typography>
  );
});
