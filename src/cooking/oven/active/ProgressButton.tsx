import { memo, useEffect } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Button } from '@/ui/design/controls/Button';
import { MAX_IDLE_TIME } from './activeCook';
import { fillingButton } from './FinishedCard';

interface Props {
  /** Seconds until the oven closes the cook by itself, as reported at `processTimestamp` (ms). */
  remainingTime: number;
  processTimestamp: number;
  onPress: () => void;
}

/** Returns how much of the button is filled, in percent. 0 if the remaining time is unknown. */
export function getFill(
  { remainingTime, processTimestamp }: Omit<Props, 'onPress'>,
  now: number | undefined,
) {
  if (!remainingTime || now === undefined) return 0;
  const left = remainingTime - (now - processTimestamp) / 1000;
  return Math.min(100, Math.max(0, 100 - (left / MAX_IDLE_TIME) * 100));
}

const FILL_MS = 300;

/** Button that finishes the cook. It fills during the last minute before the oven finishes the cook by itself. */
export const ProgressButton = memo(function ProgressButton({ onPress, ...time }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenCookComplete' });
  const fill = getFill(time, useActiveClock(time.remainingTime));
  const loadingPercentage = useSharedValue(100);
  useEffect(() => {
    if (fill) loadingPercentage.value = withTiming(fill, { duration: FILL_MS });
  }, [fill, loadingPercentage]);
  return (
    <Button
      variant="primary"
      loadingPercentage={loadingPercentage}
      actionKey="finish"
      onPress={onPress}
      style={fillingButton}
    >
      {t('finishButton')}
    </Button>
  );
});
