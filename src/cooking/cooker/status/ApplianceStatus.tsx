import { memo, useEffect, useState } from 'react';
import { Animated, Platform, View } from 'react-native';
import { config } from '@/base/config';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SpokenChange } from '@/ui/shared/SpokenChange';
import { ProgressRing } from './ProgressRing';
import type { StatusBannerContent } from './statusBannerContent';

interface ApplianceStatusProps extends StatusBannerContent {
  variant?: ColorName;
  textColor?: ColorName;
  iconBackColor?: ColorName;
  iconColor?: ColorName;
  disabled?: boolean;
  /** Progress of a firmware update. Only test builds show it. */
  progressPercent?: number;
  /** The button's label for screen readers. */
  actionLabel?: string;
  /** Called when the icon is pressed. If undefined, the icon is only a picture. */
  onPress?: () => void;
}

const SUBTITLE_MS = 3500;

/** Banner with an appliance's status, and a button for the next action. */
export const ApplianceStatus = memo(function ApplianceStatus({
  title = '',
  subtitle = '',
  subtitleIntervalMs = SUBTITLE_MS,
  variant = 'bgMain',
  textColor = 'text',
  icon,
  iconBackColor = 'text',
  iconColor = 'bgMain',
  loading = false,
  disabled = false,
  progressPercent,
  actionLabel = title,
  onPress,
}: ApplianceStatusProps) {
  const { colors } = useTheme();
  const styles = useStyles({ variant, iconBackColor, loading });
  const isTight = useIsTight();

  const renderAction = () => {
    if (progressPercent && config.ENV !== 'PROD') return <ProgressRing percent={progressPercent} />;
    if (!icon) return null;
    return (
      <PressableOpacity
        accessibilityLabel={actionLabel}
        aria-busy={loading}
        disabled={disabled}
        actionKey={actionLabel}
        isOnce={true}
        onPress={onPress}
        style={styles.button}
      >
        {loading ? (
          <Spinner color={colors[iconColor]} />
        ) : (
          <DeprecatedIcon name={icon} size={ICON_SIZE} color={iconColor} />
        )}
      </PressableOpacity>
    );
  };
  const action = renderAction();
  const subtitles = typeof subtitle === 'string' ? [subtitle] : subtitle;

  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <SpokenChange text={[title, ...subtitles].join('\n')} />
        <Typography variant="subhead1" color={textColor} numberOfLines={isTight ? undefined : 1}>
          {title}
        </Typography>
        <Subtitle texts={subtitles} intervalMs={subtitleIntervalMs} color={textColor} />
      </View>
      {action && <View style={styles.action}>{action}</View>}
    </View>
  );
});

/** Whether texts need more lines than usual, because they are enlarged or the phone is small. */
function useIsTight(): boolean {
  const { deviceInfo } = useTheme();
  return useTextScale() > 1 || deviceInfo.isSmallMobile;
}

const useNativeDriver = Platform.OS !== 'web';
const SLIDE_MS = 300;
const SLIDE_DISTANCE = 16;

interface SubtitleProps {
  texts: readonly string[];
  intervalMs: number;
  color: ColorName;
}

/** Shows one text after the other. Each slides in from below. */
function Subtitle({ texts, intervalMs, color }: SubtitleProps) {
  const isTight = useIsTight();
  const isMotionReduced = useReduceMotion();
  const [position, setPosition] = useState(0);
  const [slideProgress] = useState(() => new Animated.Value(1));
  const count = texts.length;

  useEffect(() => {
    if (count < 2) return;
    const timer = setInterval(() => {
      setPosition((shown) => (shown + 1) % count);
      if (isMotionReduced) return;
      slideProgress.setValue(0);
      Animated.timing(slideProgress, { toValue: 1, duration: SLIDE_MS, useNativeDriver }).start();
    }, intervalMs);
    return () => {
      clearInterval(timer);
      slideProgress.stopAnimation();
      slideProgress.setValue(1);
    };
  }, [count, intervalMs, isMotionReduced, slideProgress]);

  const translateY = slideProgress.interpolate({ inputRange: [0, 1], outputRange: [SLIDE_DISTANCE, 0] });
  return (
    <Animated.View style={{ opacity: slideProgress, transform: [{ translateY }] }}>
      <Typography
        // Screen readers read all texts together.
        aria-label={count > 1 ? texts.join(' ') : undefined}
        variant="caption"
        color={color}
        // English texts need up to two lines, French texts three.
        numberOfLines={isTight ? undefined : 3}
      >
        {texts[position % count]}
      </Typography>
    </Animated.View>
  );
}

const HEIGHT = 88;
const BUTTON_SIZE = 48;
const ICON_SIZE = 24;

interface StyleProps {
  variant: ColorName;
  iconBackColor: ColorName;
  loading: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { variant, iconBackColor, loading }: StyleProps) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: HEIGHT,
    borderRadius: 16,
    backgroundColor: colors[variant],
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  texts: { flex: 1, gap: spacing.xs, paddingVertical: spacing.s, paddingLeft: spacing.sm },
  action: { width: BUTTON_SIZE, margin: 20 },
  button: {
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BUTTON_SIZE / 2,
    backgroundColor: colors[iconBackColor],
    boxShadow: loading ? undefined : '0 2px 4px rgba(0, 0, 0, 0.25)',
  },
}));
