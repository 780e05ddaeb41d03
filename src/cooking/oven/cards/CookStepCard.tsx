import { memo, useEffect } from 'react';
import { View } from 'react-native';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { useLines } from '@/ui/design/controls/useLines';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { AnimatedBorder } from './AnimatedBorder';
import { FittingText } from './FittingText';
import { readTime } from './smoothClock';

type StepButton = Partial<ButtonProps>;

export interface CookStepCardProps {
  /** Stands above the step. */
  header?: string;
  cookStep?: string;
  caption?: string;
  /** The step that waits for somebody, or the one that comes next. */
  variant?: 'active' | 'preview';
  left?: StepButton;
  right?: StepButton;
  /** How long the oven waits; in seconds, as it reported at `processTimestamp` (ms). */
  timeProps?: { remainingTime?: number; processTimestamp?: number; isPaused?: boolean };
  /** The seconds in which the line around the card is drawn. */
  maxIdleTime?: number;
}

const FILL_MS = 100;
/** A longer label takes the width that it needs. */
const SHORT_LABEL = 8;

function useSecondsLeft({
  remainingTime = 0,
  processTimestamp = 0,
  isPaused,
}: NonNullable<CookStepCardProps['timeProps']>): number {
  const isCounting = remainingTime > 0 && processTimestamp > 0 && !isPaused;
  const now = useActiveClock(isCounting) ?? Date.now();
  return isCounting ? readTime({ remainingTime, processTimestamp }, now) : 0;
}

const noTime = {};

/** What is to be done at the oven, with the time that is left for it drawn around. */
export const CookStepCard = memo(function CookStepCard({
  header,
  cookStep,
  caption,
  variant = 'preview',
  left,
  right,
  timeProps = noTime,
  maxIdleTime = 60,
}: CookStepCardProps) {
  const { t } = useTranslation('components', { keyPrefix: 'cookStepCard' });
  const lines = useLines();
  useSpokenMessage(variant === 'active' ? cookStep : undefined);
  const seconds = useSecondsLeft(timeProps);
  const isActive = variant === 'active';
  const isLong = (left?.children?.length ?? 0) > SHORT_LABEL;
  const hasLargeTexts = useHasLargeTexts();
  const styles = useStyles({ isActive, isLong, isStacked: hasLargeTexts });
  // Its end says when. Who wants large texts gets more lines instead of smaller letters.
  const StepText = hasLargeTexts ? Typography : FittingText;

  const filled = useSharedValue(0);
  useEffect(() => {
    filled.value = seconds > 0 ? withTiming(maxIdleTime - seconds, { duration: FILL_MS }) : 0;
  }, [seconds, maxIdleTime, filled]);

  const color = isActive ? 'textPrimary' : 'textSecondary';
  const label = right?.children ?? '';
  return (
    <AnimatedBorder color="borderAccent" currentValue={filled} maxValue={maxIdleTime} borderRadius="sm">
      <View style={styles.card}>
        {header ? (
          <Typography variant="caption1" color={color} numberOfLines={lines(1)}>
            {header}
          </Typography>
        ) : null}
        {cookStep ? (
          <StepText
            // Somebody has to do it now. A text that is new is said wherever the card was before.
            key={isActive ? cookStep : undefined}
            {...(isActive && { role: 'alert', 'aria-live': 'assertive' })}
            variant="title3"
            mode="medium"
            color={color}
          >
            {cookStep}
          </StepText>
        ) : null}
        {caption ? (
          <Typography variant="caption1" color={color} numberOfLines={lines(2)}>
            {caption}
          </Typography>
        ) : null}
        {(left || right) && (
          <View style={styles.buttons}>
            {left && <Button variant="tertiary" {...left} style={[styles.left, left.style]} />}
            {right && (
              <Button variant="secondary" {...right} style={[styles.button, right.style]}>
                {seconds > 0 ? t('buttonWithSeconds', { button: label, seconds }) : label}
              </Button>
            )}
          </View>
        )}
      </View>
    </AnimatedBorder>
  );
});

interface Look {
  isActive: boolean;
  isLong: boolean;
  /** Large texts leave no room for two buttons side by side. */
  isStacked: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { isActive, isLong, isStacked }: Look) => ({
  card: {
    gap: spacing.xs,
    padding: spacing.sm,
    borderBottomLeftRadius: spacing.sm,
    borderBottomRightRadius: spacing.sm,
    backgroundColor: colors[isActive ? 'surfaceAccentOpacity50' : 'surfaceSecondaryCard'],
  },
  buttons: { flexDirection: isStacked ? 'column' : 'row', gap: spacing.s, marginTop: spacing.s },
  button: isStacked ? {} : { flex: 1 },
  left: isStacked ? {} : isLong ? { minWidth: 80 } : { flex: 1 },
}));
