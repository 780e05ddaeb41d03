import { memo, type ReactNode, useState } from 'react';
import { type ColorValue, View } from 'react-native';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { NAV_BAR_HEIGHT } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import { SharingUsersCard } from './SharingUsersCard';

const FADE_MS = 200;
const BUTTON_SIZE = 48;

interface Props {
  backgroundColor: ColorValue;
  /** The page is scrolled so far that its own temperature is out of sight. */
  showNavBarTemp: boolean;
  /** In °F. */
  internalTemp: number | undefined;
  sessionId: string;
  deviceId: string;
  rightComponent?: ReactNode;
  onBackPress: () => void;
}

/** The bar that stays while a cook's page scrolls below it. */
export const FixedNavBar = memo(function FixedNavBar({
  backgroundColor,
  showNavBarTemp,
  internalTemp,
  sessionId,
  deviceId,
  rightComponent,
  onBackPress,
}: Props) {
  const speak = useSpokenNames();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // The middle makes room for a long button, as French ones are on a small phone.
  const [endWidth, setEndWidth] = useState(BUTTON_SIZE);
  const hasLargeTexts = useHasLargeTexts();
  const styles = useStyles({ endWidth, hasLargeTexts });
  const temperature = showNavBarTemp && internalTemp !== undefined && (
    <Fade key="temperature" duration={FADE_MS}>
      <Typography variant="title3" mode="medium">
        {formatTemperature({ temp: internalTemp, tempUnit, decimalPlaces: 1, shouldShowUnit: false })}
      </Typography>
    </Fade>
  );
  return (
    <View style={[styles.bar, { backgroundColor }]}>
      <View style={styles.row}>
        <View style={styles.center}>
          <View style={styles.balance} />
          <View style={styles.middle}>
            {temperature ? (
              !hasLargeTexts && temperature
            ) : (
              <Fade key="people" duration={FADE_MS}>
                <SharingUsersCard sessionId={sessionId} deviceId={deviceId} />
              </Fade>
            )}
          </View>
        </View>
        <PressableOpacity aria-label={speak('back')} onPress={onBackPress} style={styles.back}>
          <Icon name="accordionOpen" color="textPrimary" />
        </PressableOpacity>
        <View onLayout={({ nativeEvent }) => setEndWidth(Math.max(nativeEvent.layout.width, BUTTON_SIZE))}>
          {rightComponent}
        </View>
      </View>
      {/* A large button leaves it no room beside it. */}
      {hasLargeTexts && temperature && <View style={styles.below}>{temperature}</View>}
    </View>
  );
});

interface Look {
  endWidth: number;
  hasLargeTexts: boolean;
}

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }, { endWidth, hasLargeTexts }: Look) => ({
  bar: { position: 'absolute', top: 0, width: '100%', zIndex: 10, paddingTop: safeAreaInsets.top },
  row: {
    minHeight: NAV_BAR_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    // A large button has just enough room on a small phone.
    paddingHorizontal: hasLargeTexts ? spacing.s : spacing.sm,
  },
  center: {
    position: 'absolute',
    top: spacing.s,
    bottom: 0,
    left: spacing.sm + BUTTON_SIZE,
    right: spacing.sm + endWidth,
    flexDirection: 'row',
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  // Keeps the middle in the middle of the screen as long as there is room.
  balance: { width: endWidth - BUTTON_SIZE, flexShrink: 1 },
  middle: { flexGrow: 1, alignItems: 'center', paddingRight: spacing.xs, pointerEvents: 'box-none' },
  below: { alignItems: 'center', paddingBottom: spacing.xs },
  back: {
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    borderRadius: BUTTON_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfacePrimaryCard,
  },
}));
