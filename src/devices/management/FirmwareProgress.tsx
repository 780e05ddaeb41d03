import { memo, useEffect, useState } from 'react';
import { Animated, View } from 'react-native';
import { config } from '@/base/config';
import { useTranslation } from '@/i18n/useTranslation';
import { timing } from '@/ui/design/controls/motion';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';

/**
 * Progress bar for the update of a cooker or a hub. Hidden in released builds, and until the appliance reports its
 * progress.
 */
export const FirmwareProgress = memo(function FirmwareProgress({ percent = 0 }: { percent?: number }) {
  const [filled] = useState(() => new Animated.Value(percent));
  const styles = useStyles();
  useEffect(() => {
    const grow = timing(filled, { toValue: percent, duration: 300, useNativeDriver: false });
    grow.start();
    return () => grow.stop();
  }, [filled, percent]);

  if (config.ENV === 'PROD' || percent <= 0) return null;
  const width = filled.interpolate({
    inputRange: [0, 100],
    outputRange: ['0%', '100%'],
    extrapolate: 'clamp',
  });
  return (
    <View
      accessible={true}
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      style={styles.block}
    >
      <View style={styles.track}>
        <Animated.View style={[styles.fill, { width }]} />
      </View>
      <Typography variant="body" color="textPrimary" textAlign="center">{`${percent} %`}</Typography>
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  block: { width: '100%', gap: spacing.s },
  track: { height: 20, overflow: 'hidden', backgroundColor: colors.surfaceAccent2 },
  fill: { height: '100%', backgroundColor: colors.surfaceAccent },
}));

interface OvenFirmwareProgressProps {
  /** Undefined or null until the oven reports it. */
  percent: number | null | undefined;
  isUpdating: boolean;
  isRebooting: boolean;
  isDone: boolean;
}

/** Progress of an oven's update. The oven restarts at the end. */
export const OvenFirmwareProgress = memo(function OvenFirmwareProgress({
  percent,
  isUpdating,
  isRebooting,
  isDone,
}: OvenFirmwareProgressProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'firmwareUpdate' });
  const styles = useStyles();
  if (!isUpdating || typeof percent !== 'number') return null;
  const shown = isRebooting || isDone ? 100 : percent;
  return (
    <Fade style={styles.block}>
      {isRebooting && (
        <Typography variant="body" color="textPrimary" textAlign="center">
          {t('rebooting')}
        </Typography>
      )}
      <ProgressBar segments={[1]} currentIndex={0} currentProgress={shown} text={`${shown} %`} />
    </Fade>
  );
});
