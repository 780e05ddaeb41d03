import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { isCookingDisplayState, type ProbeDisplay } from '@/base/catalogue/probeDisplay';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { ProgressBar, type ProgressBarProps } from '@/ui/shared/progress/ProgressBar';

export const ProbeCardAppearance = {
  Default: 'default',
  Error: 'error',
  Complete: 'complete',
  Resting: 'resting',
} as const;
export type ProbeCardAppearance = (typeof ProbeCardAppearance)[keyof typeof ProbeCardAppearance];

const backgrounds = {
  default: 'surfaceSecondaryCard',
  error: 'chili10GradientOverlay',
  complete: 'lime30',
  resting: 'water30',
} as const satisfies Record<ProbeCardAppearance, ColorName>;

export interface ProbeDisplayCardProps {
  /** Only a full card has an action, a progress bar and a footer, and only while its probe cooks. */
  variant?: 'compact' | 'full';
  probeImage: StyledImageProps['source'];
  /** Top left. */
  displayComponent?: ReactNode;
  /** Top right. */
  actionComponent?: ReactNode;
  displayState?: ProbeDisplay;
  /** Bottom left. */
  statusText?: ReactNode;
  /** Of a status that is a plain text. */
  statusColor?: ColorName;
  /** Bottom right. */
  footerComponent?: ReactNode;
  batteryIcon?: IconName;
  progressBarProps?: Pick<
    ProgressBarProps,
    'segments' | 'currentIndex' | 'currentProgress' | 'isProbeActive'
  >;
  appearance?: ProbeCardAppearance;
  /** Without it the card is no button. */
  onPress?: () => void;
}

/** What a probe does, at a glance. */
export const ProbeDisplayCard = memo(function ProbeDisplayCard({
  variant = 'compact',
  appearance = ProbeCardAppearance.Default,
  displayState,
  progressBarProps,
  ...props
}: ProbeDisplayCardProps) {
  const styles = useStyles({ appearance });
  const isDetailed = variant === 'full' && isCookingDisplayState(displayState);
  return (
    <PressableBox onPress={props.onPress} style={styles.card}>
      <View style={styles.probe}>
        <StyledImage source={props.probeImage} width={50} height={60} resizeMode="contain" />
        {props.batteryIcon && <Icon name={props.batteryIcon} size={16} />}
      </View>
      <View style={styles.words}>
        <View style={styles.line}>
          {props.displayComponent}
          {isDetailed && props.actionComponent}
        </View>
        {isDetailed && progressBarProps?.segments.length ? (
          <ProgressBar {...progressBarProps} isTransparent={true} hasPadding={false} />
        ) : null}
        <View style={styles.line}>
          {typeof props.statusText === 'string' ? (
            <Typography variant="footnote" color={props.statusColor}>
              {props.statusText}
            </Typography>
          ) : (
            props.statusText
          )}
          {isDetailed && props.footerComponent}
        </View>
      </View>
    </PressableBox>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { appearance }: { appearance: ProbeCardAppearance }) => ({
  card: {
    flexDirection: 'row',
    minHeight: 121,
    gap: spacing.s,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors[backgrounds[appearance]],
  },
  probe: { alignItems: 'center', justifyContent: 'space-between' },
  words: { flex: 1, justifyContent: 'space-between' },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.s },
}));
