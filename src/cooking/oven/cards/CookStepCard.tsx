import { memo, useEffect } from 'react';
import { View } from 'react-native';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { Button, type ButtonProps } from '@/ui/design/controls/Button';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { AnimatedBorder } from './AnimatedBorder';
import { FittingText } from './FittingText';
import { readTime } from './smoothClock';

type StepButton = Partial<ButtonProps>;

export interface CookStepCardProps {
  /** Text above the step. */
  header?: string;
  cookStep?: string;
  caption?: string;
  /** `active` for a step that waits for the user, `preview` for the next one. */
  variant?: 'active' | 'preview';
  left?: StepButton;
  right?: StepButton;
  /** How long the oven waits, in seconds, as reported at `processTimestamp` (ms). */
  timeProps?: { remainingTime?: number; processTimestamp?: number; isPaused?: boolean };
  /** Seconds that the border around the card takes to become complete. */
  maxIdleTime?: number;
}

const FILL_MS = 100;
/**
 * Longest left label, in characters, for which both buttons have the same width. With a longer one, the left button is
 * as wide as its label.
 */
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

/** Card with a step that the user has to do at the oven. Its border shows the remaining time. */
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
  const lines = useLineLimit();
  useAnnounceMessage(variant === 'active' ? cookStep : undefined);
  const seconds = useSecondsLeft(timeProps);
  const isActive = variant === 'active';
  const isLong = (left?.children?.length ?? 0) > SHORT_LABEL;
  const hasLargeTexts = useHasLargeTexts();
  const styles = useStyles({ isActive, isLong, isStacked: hasLargeTexts });
  // Never cut the text, because its end contains the time. Large texts get more lines instead of a smaller font.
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
            // The key changes with the text, so that screen readers announce each new step.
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

interface StyleOptions {
  isActive: boolean;
  isLong: boolean;
  /** Whether the buttons are stacked, because large texts don't fit side by side. */
  isStacked: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { isActive, isLong, isStacked }: StyleOptions) => ({
  card: {
    gap: spacing.xs,
    padding: spacing.sm,
    borderBottomLeftRadius: spacing.sm,
    borderBottomRightRadius: spacing.sm,
    backgroundColor: colors[isActive ? 'surfaceAccentOpacity50' : 'surfaceSecondaryCard'],
  },
  buttons: {
    flexDirection: isStacked ? 'column' : 'row',
    // On a narrow phone, the right button moves below a long left one.
    flexWrap: isStacked ? 'nowrap' : 'wrap',
    gap: spacing.s,
    marginTop: spacing.s,
  },
  button: isStacked ? {} : isLong ? { flexGrow: 1 } : { flex: 1 },
  left: isStacked ? {} : isLong ? { minWidth: 80, maxWidth: '100%' } : { flex: 1 },
}));
