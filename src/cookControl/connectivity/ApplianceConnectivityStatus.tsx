/*
 * Draws the connection icons of a hub's card and animates them between one compact pill and
 * separate round badges. The connection state from the store is reduced to a single config, which
 * feeds both the wait for Wi-Fi and the drawer that explains the status. The row and its badges
 * share one animated progress value, so the pill's padding and background fade out while the
 * circles grow. Badges react to presses only in an expanded card; in a collapsed one, touches go
 * through to the card.
 */
import { memo, useEffect } from 'react';
import Animated, {
  Easing,
  interpolate,
  interpolateColor,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { shallowEqual } from 'react-redux';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { useConnectionStatusDrawer } from '@/cooking/thermometer/page/useConnectionStatusDrawer';
import { formatPercent } from '@/i18n/formatPercent';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import { deviceBatterySelector } from '@/state/device/selectors';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { getConnectionConfig, isOnWifi, selectConnectionState } from './connectionConfig';
import { useWifiWait } from './useWifiWait';

const ICON_SIZE = 16;
const BADGE_SIZE = 32;
/** Additional touch area of a badge. It is small at the sides, because the badges are close to each other. */
const BADGE_SLOP = { top: getHitSlop(BADGE_SIZE), bottom: getHitSlop(BADGE_SIZE), left: 2, right: 2 };
/**
 * With 8 above and below a 16 high icon, the collapsed pill is 32 high, which is also the size of
 * an expanded badge. The row therefore keeps its height during the animation: halfway, the insets
 * are 4 and the circles 24, again 32 in total.
 */
const PILL_INSETS = { horizontal: 12, vertical: 8 };
const timing = { duration: 250, easing: Easing.bezier(0.4, 0, 0.2, 1) };

interface ApplianceConnectivityStatusProps {
  deviceId: string;
  /** Whether the hub's card is expanded. The icons are then separate buttons. */
  isExpanded: boolean;
  /**
   * Without an icon, no battery badge is drawn.
   */
  batteryIcon?: IconName;
}

/** Shows how a hub is connected. A collapsed card has small icons in one pill, an expanded one a badge for each. */
export const ApplianceConnectivityStatus = memo(function ApplianceConnectivityStatus({
  deviceId,
  isExpanded,
  batteryIcon,
}: ApplianceConnectivityStatusProps) {
  const { t } = useTranslation('components');
  const { colors } = useTheme();
  const styles = useStyles();
  // The selector builds a new object on each call. Without `shallowEqual`, every store change
  // would render this component again, even if no field differs.
  const connection = useAppSelector((state) => selectConnectionState(state, { deviceId }), shallowEqual);
  const connectionConfig = getConnectionConfig(connection);
  // A wait starts only if Bluetooth connects while the config is `BLE_ONLY`. With a time drift,
  // for example, the config is `TIME_DRIFT_BUT_BLE`, so no wait begins.
  const isAwaitingWifi = useWifiWait(connectionConfig, connection);
  const { explain, isReconnecting } = useConnectionStatusDrawer({ connectionConfig, deviceId });
  const progress = useExpansion(isExpanded);

  const background = colors.surfaceSecondaryCard;
  const pill = useAnimatedStyle(() => {
    const horizontal = interpolate(progress.value, [0, 1], [PILL_INSETS.horizontal, 0]);
    const vertical = interpolate(progress.value, [0, 1], [PILL_INSETS.vertical, 0]);
    // Set each side separately: shorthands such as `paddingHorizontal` don't work in animated styles in browsers.
    return {
      paddingLeft: horizontal,
      paddingRight: horizontal,
      paddingTop: vertical,
      paddingBottom: vertical,
      backgroundColor: interpolateColor(progress.value, [0, 1], [background, 'transparent']),
    };
  });

  const nameLink = (name: string, isConnected: boolean) =>
    `${name}, ${t(isConnected ? 'applianceCard.connected' : 'applianceCard.notConnected')}`;
  // Stricter than `connection.isWifiConnected`: it also needs internet, a cloud connection and a
  // correct clock. The icon can thus show "off" for a hub that is itself on Wi-Fi. The spinner for
  // reconnecting uses the plain field instead, because reconnecting can't add anything to a link
  // that is already there.
  const hasWifi = isOnWifi(connection);
  const badge = { progress, isExpanded };
  return (
    <Animated.View {...getHiddenProps(!isExpanded)} style={[styles.row, !isExpanded && styles.closed, pill]}>
      {batteryIcon && <BatteryBadge {...badge} deviceId={deviceId} icon={batteryIcon} />}
      <Badge
        {...badge}
        label={nameLink(t('applianceDetailList.bluetooth'), connection.isBtConnected)}
        onPress={() => explain()}
        isBusy={isReconnecting && !connection.isBtConnected}
        icon={connection.isBtConnected ? 'btOn' : 'btOff'}
      />
      <Badge
        {...badge}
        label={nameLink(t('applianceDetailList.wifi'), hasWifi)}
        onPress={() => explain()}
        isBusy={isAwaitingWifi || (isReconnecting && !connection.isWifiConnected)}
        icon={hasWifi ? 'wifiOn' : 'wifiOff'}
      />
    </Animated.View>
  );
});

/** Returns an animated value: 0 for a collapsed card, 1 for an expanded one. */
function useExpansion(isExpanded: boolean): SharedValue<number> {
  // Starts at the final value for the first render, so a card that is mounted expanded doesn't
  // visibly unfold.
  const progress = useSharedValue(Number(isExpanded));
  useEffect(() => {
    // `withTiming` continues from the current value. If the card is toggled halfway, the animation
    // turns round at 0.5 instead of jumping to an end.
    progress.value = withTiming(Number(isExpanded), timing);
  }, [progress, isExpanded]);
  return progress;
}

/**
 * What the row passes to each badge. `isExpanded` switches the presses at once, whereas `progress`
 * follows within 250 ms and drives only the looks.
 */
interface InCard {
  isExpanded: boolean;
  progress: SharedValue<number>;
}

interface BadgeProps extends InCard {
  label: string;
  icon: IconName;
  /**
   * Shows a spinner in place of the icon. Both have the same size, so the badge doesn't change its
   * dimensions.
   */
  isBusy?: boolean;
  onPress: () => void;
}

function Badge({ isExpanded, progress, label, icon, isBusy = false, onPress }: BadgeProps) {
  const { colors } = useTheme();
  const styles = useStyles();
  const background = colors.surfaceSecondaryCard;
  // Only the circle grows, from 16 to 32; the icon in its centre stays at 16. Its background fades
  // in as that of the pill fades out.
  const circle = useAnimatedStyle(() => {
    const size = interpolate(progress.value, [0, 1], [ICON_SIZE, BADGE_SIZE]);
    return {
      width: size,
      height: size,
      backgroundColor: interpolateColor(progress.value, [0, 1], ['transparent', background]),
    };
  });
  return (
    <PressableOpacity
      role="button"
      aria-label={label}
      aria-busy={isBusy}
      // In a collapsed card the badge has no action. It isn't `disabled`, because browsers then wouldn't pass the touch
      // on to the card.
      onPress={isExpanded ? onPress : undefined}
      hitSlop={BADGE_SLOP}
    >
      <Animated.View style={[styles.badge, circle]}>
        {isBusy ? (
          <Spinner size={ICON_SIZE} color={colors.textSecondary} />
        ) : (
          <Icon name={icon} size={ICON_SIZE} />
        )}
      </Animated.View>
    </PressableOpacity>
  );
}

interface BatteryBadgeProps extends InCard {
  deviceId: string;
  icon: IconName;
}

/**
 * Keeps `deviceId` for reading the battery and hands the rest, including the icon and the
 * animation, on to `Badge`.
 */
function BatteryBadge({ deviceId, ...badge }: BatteryBadgeProps) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetailList' });
  const battery = useAppSelector((state) => deviceBatterySelector(state, { deviceId }));
  const level = battery?.battery_level;
  // Runs only in an expanded card, because `Badge` drops the handler otherwise.
  const open = () => {
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.appliance_card_battery,
      feature_code: 'cook_control',
      extra_attributes: {
        battery_level: level,
        is_charging: battery?.battery_status === BatteryStatus.Charging,
      },
    });
    modalPortal.show('HubBatteryDrawer', { deviceId });
  };
  return <Badge {...badge} label={`${t('hubBattery')}, ${formatPercent(level ?? 0)}`} onPress={open} />;
}

/**
 * The radius of 16 is half the height of both the pill and a full-size badge, which makes their
 * ends round.
 */
const useStyles = makeStyles(({ spacing }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    borderRadius: BADGE_SIZE / 2,
  },
  // Lets touches through to the card.
  closed: { pointerEvents: 'none' },
  badge: { alignItems: 'center', justifyContent: 'center', borderRadius: BADGE_SIZE / 2 },
}));
