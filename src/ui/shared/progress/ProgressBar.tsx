import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { useActiveClock } from '@/state/hooks/useActiveClock';
import { useLines } from '@/ui/design/controls/useLines';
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
  /** One number for each stage; the bar's segments have their proportions. */
  segments: readonly number[];
  /** The stage in progress. The number of segments fills all of them. */
  currentIndex?: number;
  /** Of the current stage, in percent. */
  currentProgress?: number;
  /** Of the current stage, in seconds. */
  remainingTime?: number;
  /** Whether the remaining time is running; the fill then advances between the updates. */
  isEnabled?: boolean;
  /** A probe's temperature ends the stage, not the time. */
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
  const lines = useLines();
  const styles = useStyles({ isTransparent, hasPadding });
  const [areaWidth, setAreaWidth] = useState(0);
  const widths = useMemo(
    () => getAdjustedSegments(segments, areaWidth - 3 * spacing.xs * (segments.length - 1)),
    [segments, areaWidth, spacing.xs],
  );

  const isSmooth = isEnabled && !isProbeActive && shouldEnableInterpolation(remainingTime, currentProgress);
  const now = useActiveClock(isSmooth);
  const lastUpdate = useRef<ProgressUpdate>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: after a pause the fill goes on from where it stood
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
              // biome-ignore lint/suspicious/noArrayIndexKey: a stage is known by its place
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
