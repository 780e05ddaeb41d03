import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { isCookingDisplayState, type ProbeDisplay, ProbeDisplayEnum } from '@/base/catalogue/probeDisplay';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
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

interface CardColors {
  background: ColorName;
  /** Colour into which the probe's picture fades. */
  overlay: ColorName;
}

const cardColors: Readonly<Record<ProbeCardAppearance, CardColors>> = {
  default: { background: 'surfaceSecondaryCard', overlay: 'surfaceSecondaryCard' },
  error: { background: 'chili10GradientOverlay', overlay: 'chili10GradientOverlay' },
  complete: { background: 'lime30', overlay: 'lime30' },
  resting: { background: 'water30', overlay: 'water30GradientOverlay' },
};

export interface ProbeDisplayCardProps {
  /**
   * "full" is the wide card, "compact" the narrow one. Only a full card shows an action, a progress bar and a footer,
   * and only during a cook.
   */
  variant?: 'compact' | 'full';
  probeImage: StyledImageProps['source'];
  /** Shown at the top left. */
  displayComponent?: ReactNode;
  /** Shown at the top right. */
  actionComponent?: ReactNode;
  displayState?: ProbeDisplay;
  /** Shown at the bottom left. */
  statusText?: ReactNode;
  /** Colour of `statusText`, if that is a string. */
  statusColor?: ColorName;
  /** Shown at the bottom right. */
  footerComponent?: ReactNode;
  batteryIcon?: IconName;
  progressBarProps?: Pick<
    ProgressBarProps,
    'segments' | 'currentIndex' | 'currentProgress' | 'isProbeActive'
  >;
  appearance?: ProbeCardAppearance;
  /** Undefined if the card isn't a button. */
  onPress?: () => void;
  /** The card in one sentence, for a screen reader. */
  accessibleName?: string;
  /** Whether the card contains other buttons or links. */
  hasControls?: boolean;
}

/**
 * Makes a card that isn't a button one element for screen readers. Otherwise they'd read the texts without the probe's
 * name.
 */
const sentence = { accessible: true, role: 'group' } as const;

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
  accessibleName,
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
    // Keep temperatures on one line. The words beside them may wrap.
    isHeadlineWhole: isDetailed && hasReadings && !isStacked,
  });
  const isDisconnected = displayState === ProbeDisplayEnum.Disconnected;
  const isCharging = displayState === ProbeDisplayEnum.Charging;
  const box = { onPress, hasControls };
  const isNameOnCaption = hasControls && !!onPress;
  const isOneSentence = !!accessibleName && !hasControls && !onPress;
  return (
    <PressableBox
      {...box}
      {...(isOneSentence && sentence)}
      aria-label={isNameOnCaption ? undefined : accessibleName}
      style={styles.card}
    >
      <View style={styles.probe}>
        <ProbePicture source={probeImage} isFaint={isDisconnected} appearance={appearance} />
        {batteryIcon && !isDisconnected && !isCharging && <Icon name={batteryIcon} size={16} />}
      </View>
      <View style={styles.words}>
        <View style={styles.line}>
          <BoxCaption
            box={box}
            aria-label={isNameOnCaption ? accessibleName : undefined}
            style={styles.headline}
          >
            {isCharging && batteryIcon ? <Icon name={batteryIcon} size={24} /> : displayComponent}
          </BoxCaption>
          {isDetailed && actionComponent}
        </View>
        {isDetailed && progressBarProps?.segments.length ? (
          <ProgressBar {...progressBarProps} isTransparent={true} hasPadding={false} />
        ) : null}
        <View style={styles.line}>
          {typeof statusText === 'string' ? (
            // Hidden from screen readers, because the card's name contains the status.
            <View collapsable={false} aria-hidden={isNameOnCaption} style={styles.text}>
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
  const { overlay } = cardColors[appearance];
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

interface CardStyleProps {
  appearance: ProbeCardAppearance;
  isCompact: boolean;
  /** Whether the texts are stacked, because they are too large to fit side by side. */
  isStacked: boolean;
  isHeadlineWhole: boolean;
}

const useStyles = makeStyles(
  ({ colors, spacing }, { appearance, isCompact, isStacked, isHeadlineWhole }: CardStyleProps) => {
    const { background } = cardColors[appearance];
    return {
      card: {
        flexGrow: 1,
        flexDirection: 'row',
        gap: spacing.xs,
        // Only a minimum height, because the card grows with larger texts.
        minHeight: 121,
        paddingVertical: 12,
        paddingLeft: spacing.xs,
        // With this padding, the word "Disconnected" just fits on a compact card.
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
