import { memo, type ReactNode, useState } from 'react';
import { type ColorValue, View } from 'react-native';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NAV_BAR_HEIGHT } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import { SharingUsersCard } from './SharingUsersCard';

const FADE_MS = 200;
const BUTTON_SIZE = 48;

interface Props {
  backgroundColor: ColorValue;
  /** Whether the bar shows the temperature. It should once the page's own temperature is scrolled out of view. */
  showNavBarTemp: boolean;
  /** In °F. */
  internalTemp: number | undefined;
  sessionId: string;
  deviceId: string;
  rightComponent?: ReactNode;
  onBackPress: () => void;
}

/** Navigation bar that stays in place while a cook's page scrolls. */
export const FixedNavBar = memo(function FixedNavBar({
  backgroundColor,
  showNavBarTemp,
  internalTemp,
  sessionId,
  deviceId,
  rightComponent,
  onBackPress,
}: Props) {
  const getAccessibleName = useAccessibilityNames();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // Width of the button at the end. The middle leaves room for it, since French buttons are long on a small phone.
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
        <PressableOpacity aria-label={getAccessibleName('back')} onPress={onBackPress} style={styles.back}>
          <Icon name="accordionOpen" color="textPrimary" />
        </PressableOpacity>
        <View onLayout={({ nativeEvent }) => setEndWidth(Math.max(nativeEvent.layout.width, BUTTON_SIZE))}>
          {rightComponent}
        </View>
      </View>
      {/* A large button leaves no room for the temperature beside it. */}
      {hasLargeTexts && temperature && <View style={styles.below}>{temperature}</View>}
    </View>
  );
});

interface StyleOptions {
  endWidth: number;
  hasLargeTexts: boolean;
}

const useStyles = makeStyles(
  ({ colors, spacing, safeAreaInsets }, { endWidth, hasLargeTexts }: StyleOptions) => ({
    bar: { position: 'absolute', top: 0, width: '100%', zIndex: 10, paddingTop: safeAreaInsets.top },
    row: {
      minHeight: NAV_BAR_HEIGHT,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      // Use a smaller padding. With large texts, the button only just fits on a small phone.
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
    // Centres the bar's middle part on the screen as long as there is enough room.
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
  }),
);
