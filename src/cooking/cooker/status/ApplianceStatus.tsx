import { memo, useEffect, useState } from 'react';
import { Animated, Platform, View } from 'react-native';
import { config } from '@/base/config';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SpokenNews } from '@/ui/shared/SpokenNews';
import { ProgressRing } from './ProgressRing';
import type { StatusObject } from './statusObject';

interface ApplianceStatusProps extends StatusObject {
  variant?: ColorName;
  textColor?: ColorName;
  iconBackColor?: ColorName;
  iconColor?: ColorName;
  disabled?: boolean;
  /** Of a firmware update. Only test builds show it. */
  progressPercent?: number;
  /** What a screen reader says for the button. */
  actionLabel?: string;
  /** Without it the icon is only a picture. */
  onPress?: () => void;
}

const SUBTITLE_MS = 3500;

/** What an appliance does, in a title and a line or two, and the button that leads on. */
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
  const isEnlarged = useTextGrowth() > 1;

  const drawAction = () => {
    if (progressPercent && config.ENV !== 'PROD') return <ProgressRing percent={progressPercent} />;
    if (!icon) return null;
    return (
      <PressableOpacity
        accessibilityLabel={actionLabel}
        aria-busy={loading}
        disabled={disabled}
        deed={actionLabel}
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
  const action = drawAction();
  const subtitles = typeof subtitle === 'string' ? [subtitle] : subtitle;

  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <SpokenNews text={[title, ...subtitles].join('\n')} />
        <Typography variant="subhead1" color={textColor} numberOfLines={isEnlarged ? undefined : 1}>
          {title}
        </Typography>
        <Subtitle texts={subtitles} intervalMs={subtitleIntervalMs} color={textColor} />
      </View>
      {action && <View style={styles.action}>{action}</View>}
    </View>
  );
});

const useNativeDriver = Platform.OS !== 'web';
const SLIDE_MS = 300;
const SLIDE_WAY = 16;

interface SubtitleProps {
  texts: readonly string[];
  intervalMs: number;
  color: ColorName;
}

/** The texts take turns; each comes up from below. */
function Subtitle({ texts, intervalMs, color }: SubtitleProps) {
  const isEnlarged = useTextGrowth() > 1;
  const isStill = useReduceMotion();
  const [position, setPosition] = useState(0);
  const [arrival] = useState(() => new Animated.Value(1));
  const count = texts.length;

  useEffect(() => {
    if (count < 2) return;
    const timer = setInterval(() => {
      setPosition((shown) => (shown + 1) % count);
      if (isStill) return;
      arrival.setValue(0);
      Animated.timing(arrival, { toValue: 1, duration: SLIDE_MS, useNativeDriver }).start();
    }, intervalMs);
    return () => {
      clearInterval(timer);
      arrival.stopAnimation();
      arrival.setValue(1);
    };
  }, [count, intervalMs, isStill, arrival]);

  const translateY = arrival.interpolate({ inputRange: [0, 1], outputRange: [SLIDE_WAY, 0] });
  return (
    <Animated.View style={{ opacity: arrival, transform: [{ translateY }] }}>
      <Typography
        // A screen reader reads them all at once.
        aria-label={count > 1 ? texts.join(' ') : undefined}
        variant="caption"
        color={color}
        // Two in English; French needs one more.
        numberOfLines={isEnlarged ? undefined : 3}
      >
        {texts[position % count]}
      </Typography>
    </Animated.View>
  );
}

const HEIGHT = 88;
const BUTTON_SIZE = 48;
const ICON_SIZE = 24;

interface Look {
  variant: ColorName;
  iconBackColor: ColorName;
  loading: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { variant, iconBackColor, loading }: Look) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    // Enlarged texts need more.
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
