import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { ProgressBarSegment } from './ProgressBarSegment';
import {
  getAdjustedSegments,
  interpolateProgress,
  type ProgressUpdate,
  shouldEnableInterpolation,
} from './progress';

export interface ProgressBarProps {
  /** One number per stage. The widths of the bar's segments are proportional to them. */
  segments: readonly number[];
  /** Index of the current stage. If it equals the number of segments, all stages are complete. */
  currentIndex?: number;
  /** Progress of the current stage, in percent. */
  currentProgress?: number;
  /** Remaining time of the current stage, in seconds. */
  remainingTime?: number;
  /** Whether the remaining time is running. The bar then also advances between updates. */
  isEnabled?: boolean;
  /** Whether the stage ends when a probe reaches its target temperature, not after a time. */
  isProbeActive?: boolean;
  segmentColor?: ColorName;
  text?: string;
  textColor?: ColorName;
  isTransparent?: boolean;
  hasPadding?: boolean;
}

export const ProgressBar = memo(function ProgressBar({
  segments,
  currentIndex,
  currentProgress,
  remainingTime = 0,
  isEnabled = false,
  isProbeActive = false,
  segmentColor,
  text,
  textColor = 'textSecondary',
  isTransparent = false,
  hasPadding = true,
}: ProgressBarProps) {
  const { spacing } = useTheme();
  const lines = useLineLimit();
  const styles = useStyles({ isTransparent, hasPadding });
  const [areaWidth, setAreaWidth] = useState(0);
  const widths = useMemo(
    () => getAdjustedSegments(segments, areaWidth - 3 * spacing.xs * (segments.length - 1)),
    [segments, areaWidth, spacing.xs],
  );

  const isSmooth = isEnabled && !isProbeActive && shouldEnableInterpolation(remainingTime, currentProgress);
  const now = useActiveClock(isSmooth);
  const lastUpdate = useRef<ProgressUpdate>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: after a pause, the fill continues from its last position
  useEffect(() => {
    if (currentProgress === undefined || currentIndex === undefined) return;
    lastUpdate.current = { progress: currentProgress, timestamp: Date.now(), segmentIndex: currentIndex };
  }, [currentProgress, currentIndex, isSmooth]);

  const progress = isSmooth
    ? interpolateProgress({
        lastProgressUpdate: lastUpdate.current,
        currentProgressFromProps: currentProgress,
        currentIndex,
        remainingTime,
        currentTimestamp: now ?? Date.now(),
      })
    : currentProgress;
  const filledPart = Math.min(100, Math.max(0, progress ?? 0)) / 100;

  function getFilledWidth(index: number, width: number) {
    if (currentIndex === undefined || index > currentIndex) return 0;
    return index < currentIndex ? width : width * filledPart;
  }

  return (
    <View style={styles.row}>
      <View style={styles.area} onLayout={(event) => setAreaWidth(event.nativeEvent.layout.width)}>
        {areaWidth > 0 &&
          widths.map((width, index) => (
            <ProgressBarSegment
              // biome-ignore lint/suspicious/noArrayIndexKey: a stage is identified by its position
              key={index}
              segmentWidth={width}
              filledWidth={getFilledWidth(index, width)}
              withDot={index < widths.length - 1}
              isProbeActive={isProbeActive}
              segmentColor={segmentColor}
            />
          ))}
      </View>
      {text ? (
        <View style={styles.textArea}>
          <Typography variant="subheadline" mode="medium" color={textColor} numberOfLines={lines(1)}>
            {text}
          </Typography>
        </View>
      ) : null}
    </View>
  );
});

interface Look {
  isTransparent: boolean;
  hasPadding: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { isTransparent, hasPadding }: Look) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.s,
    borderRadius: spacing.sm,
    backgroundColor: isTransparent ? 'transparent' : colors.surfaceSecondaryCard,
    ...(hasPadding && { paddingVertical: 12, paddingHorizontal: spacing.sm }),
  },
  area: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  textArea: { minWidth: 64, alignItems: 'center' },
}));
