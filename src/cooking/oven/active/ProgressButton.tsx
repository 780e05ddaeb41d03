import { memo, useEffect } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Button } from '@/ui/design/controls/Button';
import { MAX_IDLE_TIME } from './activeCook';
import { fillingButton } from './FinishedCard';

interface Props {
  /** Seconds until the oven closes the cook by itself, as of `processTimestamp` (ms). */
  remainingTime: number;
  processTimestamp: number;
  onPress: () => void;
}

/** How full the button is in percent; nothing while that isn't counted. */
export function getFill(
  { remainingTime, processTimestamp }: Omit<Props, 'onPress'>,
  now: number | undefined,
) {
  if (!remainingTime || now === undefined) return 0;
  const left = remainingTime - (now - processTimestamp) / 1000;
  return Math.min(100, Math.max(0, 100 - (left / MAX_IDLE_TIME) * 100));
}

const FILL_MS = 300;

/** Finishes the cook, and fills up in the last minute before the oven does that. */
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
      deed="finish"
      onPress={onPress}
      style={fillingButton}
    >
      {t('finishButton')}
    </Button>
  );
});
