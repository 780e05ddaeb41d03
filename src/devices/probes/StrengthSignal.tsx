/*
 * Turns a reading in dBm into a text, a colour and a row of bars. getSignalLevel splits the
 * reading into a level, which picks the bar, and a step, which sets how far that bar is filled.
 * Without a usable reading no bar is filled, and the text says whether the probe is charging or
 * disconnected. Whether the help is open is up to the caller, which learns of changes through a
 * callback.
 */
import { useEffect, useState } from 'react';
import { Animated, View } from 'react-native';
import { getSignalLevel, rssiSignalLevels } from '@/base/catalogue/probeSignal';
import { useTranslation } from '@/i18n/useTranslation';
import { timing } from '@/ui/design/controls/motion';
import { Spinner } from '@/ui/design/controls/Spinner';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { CollapsibleItem } from '@/ui/shared/collapsible/CollapsibleItem';

interface SignalProps {
  /** Whether the hub receives the probe's signal, or the probe is in the hub. */
  isConnected: boolean;
  isCharging: boolean;
  /** Strength of the probe's signal, in dBm. */
  rssi: number | undefined;
  loading: boolean;
  /** Whether the troubleshooting section is open. */
  isOpen: boolean;
  onCollapsedChange: (isOpen: boolean) => void;
  handleContactUs: () => void;
}

/** Shows how well a hub receives a probe's signal, and how to improve it. */
export function StrengthSignal(props: SignalProps) {
  const { isConnected, isCharging, rssi, loading, isOpen, onCollapsedChange, handleContactUs } = props;
  const { t } = useTranslation('components', { keyPrefix: 'probeStrengthSignal' });
  const { colors } = useTheme();
  const styles = useStyles();
  // A probe in the hub counts as connected, too, so charging is excluded here. The reading is
  // compared with undefined, because a test for truthiness would drop 0.
  const hasSignal = isConnected && !isCharging && rssi !== undefined;
  const { level, step } = hasSignal ? getSignalLevel(rssi) : { level: 0, step: -1 };
  // A level below 0 is raised to 0, so that the first bar is then the animated one.
  const current = Math.max(level, 0);

  // Charging comes first, because hasSignal is false then and the text would otherwise be
  // 'disconnected'. The first entry of the table stands in if the level lies beyond its end.
  const getTextAndColor = (): readonly [key: string, color: ColorName] => {
    if (isConnected && isCharging) return ['charging', 'textPrimary'];
    const { key, color } = rssiSignalLevels[current] ?? rssiSignalLevels[0];
    return hasSignal ? [key, color] : ['disconnected', 'surfaceDestructionPrimary'];
  };
  const [key, color] = getTextAndColor();
  // With level 2 and step 1, the bars at index 0 and 1 are filled, the one at index 2 fills up to
  // 66%, and later ones stay in the pale colour. Screen readers skip the bars, but still get the
  // text above them.
  return (
    <View style={styles.signal}>
      <View style={styles.title}>
        {loading && <Spinner size="small" color={colors.primary} />}
        <Typography variant="subhead1" color={color} textAlign="center" style={styles.text}>
          {t(key)}
        </Typography>
      </View>
      <View aria-hidden={true} style={styles.bars}>
        {rssiSignalLevels.map((own, index) => (
          <StrengthBar
            key={own.key}
            filled={index < current}
            showAnimatedBar={hasSignal && index === current}
            color={own.color}
            bucketedIndex={step}
          />
        ))}
      </View>
      <Typography variant="body2" color="text" textAlign="center">
        {t(`${key}Description`)}
      </Typography>
      <CollapsibleItem title={t('troubleshoot')} open={isOpen} onCollapsedChange={onCollapsedChange}>
        <View style={styles.help}>
          <Typography variant="body2" color="text">
            {t('troubleshootContent')}
          </Typography>
          <Typography role="link" variant="body2" color="text" onPress={handleContactUs}>
            {`${t('stillHavingTrouble')} `}
            <Typography variant="body2" color="textAccent" style={styles.link}>
              {t('contactUs')}
            </Typography>
          </Typography>
        </View>
      </CollapsibleItem>
    </View>
  );
}

/**
 * Duration of the movement in milliseconds, whatever the distance between two steps.
 */
const FILL_MS = 750;

interface BarProps {
  filled: boolean;
  /** Whether this is the bar of the current level, which is filled up to the reading. */
  showAnimatedBar: boolean;
  color: ColorName;
  /** Which third of the level contains the reading: 0, 1 or 2. */
  bucketedIndex: number;
}

function StrengthBar({ filled, showAnimatedBar, color, bucketedIndex }: BarProps) {
  const { colors } = useTheme();
  const styles = useStyles();
  // Created once and kept while the bar is mounted, so a new step moves on from the present width.
  // It starts at 0, which is a third of the bar.
  const [reached] = useState(() => new Animated.Value(0));
  // Runs in bars without a visible fill, too, so their values follow the step as well. When the
  // level changes, the bar that takes over starts from the width of the previous step.
  useEffect(() => {
    // Don't use the native driver, because it can't animate widths.
    const movement = timing(reached, {
      toValue: bucketedIndex,
      duration: FILL_MS,
      useNativeDriver: false,
    });
    movement.start();
    // Ends a running movement before the next one starts or when the bar goes away.
    return () => movement.stop();
  }, [reached, bucketedIndex]);
  // Maps the step to a share of the bar: -1 is empty, 0 a third, 1 two thirds and 2 full. Halfway
  // between 0 and 1, the width is 49.5%.
  const width = reached.interpolate({ inputRange: [-1, 0, 1, 2], outputRange: ['0%', '33%', '66%', '100%'] });
  return (
    <View style={[styles.bar, { backgroundColor: colors[filled ? 'primary' : 'lowEmphasis'] }]}>
      {showAnimatedBar && <Animated.View style={[styles.fill, { width, backgroundColor: colors[color] }]} />}
    </View>
  );
}

/**
 * The styles also derive the corner radius from this: half of the height gives the bars round
 * ends.
 */
const BAR_HEIGHT = 5;

const useStyles = makeStyles(({ spacing }) => ({
  signal: { alignItems: 'center', gap: spacing.sm },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  text: { flexShrink: 1 },
  bars: { flexDirection: 'row', width: '70%', gap: 4 },
  bar: { flex: 1, height: BAR_HEIGHT, borderRadius: BAR_HEIGHT / 2, overflow: 'hidden' },
  fill: { height: BAR_HEIGHT, borderRadius: BAR_HEIGHT / 2 },
  help: { gap: spacing.m, paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  link: { textDecorationLine: 'underline' },
}));
