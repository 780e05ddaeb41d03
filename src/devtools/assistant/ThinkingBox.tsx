/*
 * Draws a collapsible box with one line for the current state of an answer and, when opened, the
 * list of its steps. Whether `completedAt` is set decides the label, the blinking, the dot's
 * colour and the mark of the last step. While the answer runs, the current time stands in for its
 * end, so the total and the last step's time grow. Only the open state is kept here; the rest
 * comes from the props.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Blinking } from '@/ui/shared/Blinking';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { formatElapsed } from './formats';
import type { ProgressStep } from './types';

interface Props {
  /**
   * Ordered by start time. A step has no end of its own: it lasts until the next one starts, and
   * the last one until `end`. Steps started at 0 and 2000 with an end of 5000 show "2s" and "3s".
   */
  steps: readonly ProgressStep[];
  /**
   * In ms, on the same clock as `completedAt` and the steps' own `startedAt`, because they are
   * subtracted from each other.
   */
  startedAt: number;
  /** Undefined while the assistant is working. */
  completedAt?: number;
}

/** Shows the assistant's progress steps and how long each of them took. */
export const ThinkingBox = memo(function ThinkingBox({ steps, startedAt, completedAt }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const isDone = completedAt !== undefined;
  const styles = useThinkingBoxStyles({ isDone });
  const [isOpen, setOpen] = useState(false);
  // As long as the clock gives no value, the start time stands in for it and the total reads "0s".
  const now = useActiveClock(!isDone) ?? startedAt;
  const end = completedAt ?? now;
  // Is -1 for an empty list. `steps[-1]` is then undefined, and the label falls back to an empty
  // text.
  const last = steps.length - 1;
  const label = isDone ? t('thinkingDone') : (steps[last]?.label ?? '');

  return (
    <View style={styles.box}>
      <PressableOpacity
        activeOpacity={0.7}
        accessibilityLabel={label}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.head}
      >
        <Blinking isOn={!isDone} to={0.15} duration={700}>
          <View style={styles.dot} />
        </Blinking>
        <View style={styles.label}>
          <SpokenStatus text={label}>
            <Typography variant="subheadline" numberOfLines={1}>
              {label}
            </Typography>
          </SpokenStatus>
        </View>
        <Typography variant="caption1" color="textSecondary">
          {formatElapsed(end - startedAt)}
        </Typography>
        <Typography variant="caption1" color="textSecondary">
          {isOpen ? '▲' : '▼'}
        </Typography>
      </PressableOpacity>
      {isOpen &&
        steps.map((step, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: new steps are only added at the end
          <View key={index} style={styles.step}>
            <Typography variant="caption1" color="textSecondary">
              {index === last && !isDone ? '→' : '✓'}
            </Typography>
            <Typography variant="caption1" numberOfLines={2} style={styles.label}>
              {step.label}
            </Typography>
            <Typography variant="caption1" color="textSecondary">
              {formatElapsed((steps[index + 1]?.startedAt ?? end) - step.startedAt)}
            </Typography>
          </View>
        ))}
    </View>
  );
});

const DOT_SIZE = 8;

const useThinkingBoxStyles = makeStyles(({ colors, spacing }, { isDone }: { isDone: boolean }) => ({
  box: {
    alignSelf: 'flex-start',
    minWidth: '70%',
    maxWidth: '92%',
    padding: spacing.sm,
    gap: spacing.s,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
    ...border(1, 'solid', colors.borderPrimary),
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  dot: {
    width: DOT_SIZE,
    height: DOT_SIZE,
    borderRadius: DOT_SIZE / 2,
    backgroundColor: isDone ? colors.textSecondary : colors.textAccent,
  },
  label: { flex: 1 },
  step: { flexDirection: 'row', gap: spacing.s },
}));
