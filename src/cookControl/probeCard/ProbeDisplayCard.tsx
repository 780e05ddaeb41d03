import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { isCookingDisplayState, type ProbeDisplay, ProbeDisplayEnum } from '@/base/catalogue/probeDisplay';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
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

interface Look {
  background: ColorName;
  /** What the probe's picture comes out of. */
  overlay: ColorName;
}

const looks: Readonly<Record<ProbeCardAppearance, Look>> = {
  default: { background: 'surfaceSecondaryCard', overlay: 'surfaceSecondaryCard' },
  error: { background: 'chili10GradientOverlay', overlay: 'chili10GradientOverlay' },
  complete: { background: 'lime30', overlay: 'lime30' },
  resting: { background: 'water30', overlay: 'water30GradientOverlay' },
};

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
  /** The card in one sentence, for a screen reader. */
  spokenName?: string;
  /** Whether the action or the status can be pressed by itself. */
  hasControls?: boolean;
}

/** Of a card that can't be pressed: else only its texts would be read, and not which probe they are about. */
const sentence = { accessible: true, role: 'group' } as const;

/** What a probe does, at a glance. */
export const ProbeDisplayCard = memo(function ProbeDisplayCard({
  variant = 'compact',
  probeImage,
  displayComponent,
  actionComponent,
  displayState,
  statusText,
  statusColor = 'textSecondary',
  footerComponent,
  batteryIcon,
  progressBarProps,
  appearance = ProbeCardAppearance.Default,
  onPress,
  spokenName,
  hasControls = false,
}: ProbeDisplayCardProps) {
  const isDetailed = variant === 'full' && isCookingDisplayState(displayState);
  const isStacked = useHasLargeTexts();
  const hasReadings =
    displayState === ProbeDisplayEnum.CookingActive || displayState === ProbeDisplayEnum.CookingCalculating;
  const styles = useStyles({
    appearance,
    isCompact: variant === 'compact',
    isStacked,
    // Words beside temperatures find another line, and temperatures don't.
    isHeadlineWhole: isDetailed && hasReadings && !isStacked,
  });
  const isDisconnected = displayState === ProbeDisplayEnum.Disconnected;
  const isCharging = displayState === ProbeDisplayEnum.Charging;
  const box = { onPress, hasControls };
  const isSpokenApart = hasControls && !!onPress;
  const isOneSentence = !!spokenName && !hasControls && !onPress;
  return (
    <PressableBox
      {...box}
      {...(isOneSentence && sentence)}
      aria-label={isSpokenApart ? undefined : spokenName}
      style={styles.card}
    >
      <View style={styles.probe}>
        <ProbePicture source={probeImage} isFaint={isDisconnected} appearance={appearance} />
        {batteryIcon && !isDisconnected && !isCharging && <Icon name={batteryIcon} size={16} />}
      </View>
      <View style={styles.words}>
        <View style={styles.line}>
          <BoxCaption box={box} aria-label={isSpokenApart ? spokenName : undefined} style={styles.headline}>
            {isCharging && batteryIcon ? <Icon name={batteryIcon} size={24} /> : displayComponent}
          </BoxCaption>
          {isDetailed && actionComponent}
        </View>
        {isDetailed && progressBarProps?.segments.length ? (
          <ProgressBar {...progressBarProps} isTransparent={true} hasPadding={false} />
        ) : null}
        <View style={styles.line}>
          {typeof statusText === 'string' ? (
            // The card's name says it already.
            <View collapsable={false} aria-hidden={isSpokenApart} style={styles.text}>
              <Typography variant="footnote" color={statusColor}>
                {statusText}
              </Typography>
            </View>
          ) : (
            statusText
          )}
          {isDetailed && footerComponent}
        </View>
      </View>
    </PressableBox>
  );
});

interface PictureProps {
  source: StyledImageProps['source'];
  isFaint: boolean;
  appearance: ProbeCardAppearance;
}

const ProbePicture = memo(function ProbePicture({ source, isFaint, appearance }: PictureProps) {
  const styles = usePictureStyles({ appearance });
  return (
    <View>
      <StyledImage source={source} resizeMode="contain" style={[styles.picture, isFaint && styles.faint]} />
      <View style={styles.fade} />
    </View>
  );
});

const usePictureStyles = makeStyles(({ colors }, { appearance }: Pick<PictureProps, 'appearance'>) => {
  const { overlay } = looks[appearance];
  return {
    picture: { width: 50, height: 60 },
    faint: { opacity: 0.5 },
    fade: {
      position: 'absolute',
      top: 0,
      width: 50,
      height: 50,
      backgroundImage: `linear-gradient(to bottom, ${colors[overlay]}, ${colors[overlay]}00)`,
    },
  };
});

interface CardLook {
  appearance: ProbeCardAppearance;
  isCompact: boolean;
  /** What stands side by side doesn't fit any more. */
  isStacked: boolean;
  isHeadlineWhole: boolean;
}

const useStyles = makeStyles(
  ({ colors, spacing }, { appearance, isCompact, isStacked, isHeadlineWhole }: CardLook) => {
    const { background } = looks[appearance];
    return {
      card: {
        flexGrow: 1,
        flexDirection: 'row',
        gap: spacing.xs,
        // Larger texts make it higher.
        minHeight: 121,
        paddingVertical: 12,
        paddingLeft: spacing.xs,
        // Beside another card "Disconnected" just fits.
        paddingRight: isCompact ? spacing.xs : 12,
        borderRadius: spacing.radiiCornerRadius,
        backgroundColor: colors[background],
      },
      probe: { alignItems: 'center', justifyContent: 'space-between' },
      words: { flex: 1, justifyContent: 'space-between', gap: spacing.s },
      line: {
        flexDirection: 'row',
        flexWrap: isStacked ? 'wrap' : 'nowrap',
        alignItems: 'center',
        justifyContent: 'space-between',
        gap: spacing.s,
      },
      headline: { flexShrink: isHeadlineWhole ? 0 : 1 },
      text: { flexShrink: 1 },
    };
  },
);
