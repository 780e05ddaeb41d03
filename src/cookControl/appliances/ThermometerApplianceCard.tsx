/*
 * Draws a hub as a card that folds: a header that stays visible, and below it the probes and a
 * footer for adding probes or setting up a cook. getHubSummary condenses the store into one
 * summary, which decides the parts shown, and the parts select finer data for themselves. Work
 * without a picture, such as the view counter and the detector of silent probes, sits in
 * components that render nothing and work only while they are mounted. So the conditions around
 * them switch that work on and off.
 */
import { useIsFocused } from '@react-navigation/native';
import { memo, type PropsWithChildren, useEffect, useState } from 'react';
import { View } from 'react-native';
import { Easing } from 'react-native-reanimated';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { BatteryStatus, OtaStatus } from '@/base/catalogue/statusCodes';
import { ApplianceConnectivityStatus } from '@/cookControl/connectivity/ApplianceConnectivityStatus';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { deviceBatterySelector, hasNewUpdateSelector } from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { TooltipCounterEnum, TooltipIdEnum } from '@/state/tooltip/actions';
import { shownTooltipIdsSelector } from '@/state/tooltip/selectors';
import { AnimatedAccordionIcon } from '@/ui/design/controls/AnimatedAccordionIcon';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { Icon } from '@/ui/design/controls/Icon';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { Tag } from '@/ui/design/controls/Tag';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { DEFAULT_MIN_WIDTH } from '@/ui/design/tokens/screenClass';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { Fade } from '@/ui/shared/Fade';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useMoveActions } from '@/ui/shared/sortable/moveActions';
import { AddProbes, getConnectionFlags, SetUpCookButtons } from './HubFooter';
import { HubProbes } from './HubProbes';
import { getHubSummary, type HubSummary, isSameSummary } from './hubSummary';
import { SilentProbeDetector } from './SilentProbeDetector';
import { useHubCardEffects } from './useHubCardEffects';

const IMAGE_SIZE = 80;
/** Size of the hub's picture on narrow phones. It is smaller there, to leave room for the connection icons. */
const SMALL_IMAGE_SIZE = 40;
/**
 * Half of it is the radius that makes the buttons round, and the hit slop of the settings button
 * is derived from it.
 */
const BUTTON_SIZE = 40;
/**
 * Applied to the header only, not to the body of the card.
 */
const OUT_OF_REACH_OPACITY = 0.5;

interface ThermometerApplianceCardProps {
  deviceId: string;
  /** The hub's name. */
  overline: string;
  image: StyledImageProps['source'];
  isShared?: boolean;
  /** Called after the card was expanded or collapsed. */
  onPress?: () => void;
}

/** Card of a hub with its probes, and buttons to set up a cook. */
export const ThermometerApplianceCard = memo(function ThermometerApplianceCard({
  onPress,
  ...hub
}: ThermometerApplianceCardProps) {
  const { deviceId } = hub;
  // Kept only in this component, so a card that is mounted again starts expanded.
  const [isExpanded, setExpanded] = useState(true);
  const isBluetoothAvailable = useBluetoothAvailable();
  // The summary is an object, so isSameSummary decides whether it has changed. Without it, a new
  // object with equal content would re-render the whole card.
  const summary = useAppSelector(
    (state) => getHubSummary(state, { deviceId, isBluetoothAvailable }),
    isSameSummary,
  );
  const { isConnected, places, footer } = summary;
  const styles = useStyles();

  const toggle = () => {
    setExpanded(!isExpanded);
    // isExpanded still has the value from before the press, so an open card logs "collapse".
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.appliance_card_open_close,
      component_content: isExpanded ? 'collapse' : 'expand',
      feature_code: 'cook_control',
      extra_attributes: { ...getConnectionFlags(deviceId), active_session_count: summary.activeCookCount },
    });
    onPress?.();
  };
  // The upkeep and the parts in WhileSeen stand outside the collapsible body, because a collapsed
  // card needs them too. Only the counter also asks for an expanded card, since the temperature
  // can't be seen otherwise. The detector is mounted only while the hub is disconnected and the
  // summary reports an active probe.
  return (
    <View style={styles.card}>
      <HubHeader {...hub} {...summary} isExpanded={isExpanded} onPress={toggle} />
      <CollapsibleView isOpen={isExpanded} easing={Easing.linear}>
        <View style={styles.body}>
          {places.length > 0 && (
            <HubProbes places={places} deviceId={deviceId} isBluetoothAvailable={isBluetoothAvailable} />
          )}
          {footer === 'addProbes' && <AddProbes deviceId={deviceId} />}
          {footer === 'setUpCook' && <SetUpCookButtons deviceId={deviceId} isConnected={isConnected} />}
        </View>
      </CollapsibleView>
      <HubUpkeep deviceId={deviceId} isCooking={summary.isCooking} />
      <WhileSeen>
        {isExpanded && summary.hasLiveReading && <CountedView />}
        {!isConnected && summary.hasActiveProbe && (
          <SilentProbeDetector deviceId={deviceId} isBluetoothAvailable={isBluetoothAvailable} />
        )}
      </WhileSeen>
    </View>
  );
});

// The following are separate components, so that only they re-render when another page opens, and not the whole card.

function HubUpkeep(hub: Parameters<typeof useHubCardEffects>[0]) {
  useHubCardEffects(hub);
  return null;
}

/**
 * Mounts its children when the page gets the focus and unmounts them when it loses it. This stops
 * the detector's clock while another page is open, and makes CountedView count again on each
 * return.
 */
const WhileSeen = ({ children }: PropsWithChildren) => useIsFocused() && children;

/**
 * Counts how often the user sees the temperature of a probe without a cook. Stops once the hint about this temperature
 * has been shown.
 */
function CountedView() {
  const { incrementCounter } = useSliceActions('Tooltip');
  // Expanding the card or coming back to the page mounts this component anew, and that is what
  // counts as one more view.
  useEffect(() => {
    // Read from the store instead of selected, so that a hint shown later doesn't re-render this
    // or run the effect again.
    const shown = shownTooltipIdsSelector(getStore().getState());
    if (shown.includes(TooltipIdEnum.InternalTemperatureFunction)) return;
    incrementCounter(TooltipCounterEnum.CookControlEnabledProbeViewed);
  }, [incrementCounter]);
  return null;
}

function useBluetoothAvailable(): boolean {
  // Compares inside the selector, so that changes between the other states don't cause a
  // re-render.
  const isOn = useAppSelector((state) => deviceBtStateSelector(state) === 'on');
  const { permissionRequired } = useBluetoothRequirements();
  // A missing permission counts like switched-off Bluetooth. This matters to SilentProbeDetector,
  // which then treats the hub's probes as silent at once instead of waiting for more than 60
  // seconds.
  return isOn && !permissionRequired;
}

type HeaderProps = ThermometerApplianceCardProps &
  Pick<HubSummary, 'isConnected' | 'activeCookCount'> & { isExpanded: boolean; onPress: () => void };

function HubHeader({
  deviceId,
  overline,
  image,
  isShared = false,
  isConnected,
  activeCookCount,
  isExpanded,
  onPress,
}: HeaderProps) {
  const { t } = useTranslation('components');
  const styles = useStyles();
  // Returns the name of the icon and not the battery data, so a new level re-renders the header
  // only if it leads to another icon.
  const batteryIcon = useAppSelector((state) => {
    // The last known level of a disconnected hub may be outdated, so there is no icon then.
    const battery = isConnected ? deviceBatterySelector(state, { deviceId }) : undefined;
    const charging = battery?.battery_status === BatteryStatus.Charging;
    return battery && getBatteryIcon({ batteryLevel: battery.battery_level ?? 0, charging }).name;
  });

  // False if the hub isn't shared, just as active is false without cooks. The label for screen
  // readers filters these out: a connected hub that isn't shared and has no cook gives just its
  // name and the connection.
  const shared = isShared && t('thermometerApplianceCard.sharedTag');
  // A collapsed card also draws this text beside the connection. That copy is hidden from screen
  // readers, because the label already contains it.
  const active = activeCookCount > 0 && t('thermometerApplianceCard.active', { count: activeCookCount });
  const link = t(isConnected ? 'applianceCard.connected' : 'applianceCard.disconnected');
  const isNarrow = useTheme().dimensions.deviceWidth < DEFAULT_MIN_WIDTH;
  const imageSize = isNarrow ? SMALL_IMAGE_SIZE : IMAGE_SIZE;
  const box = { onPress, hasControls: true };
  const opacity = isConnected ? 1 : OUT_OF_REACH_OPACITY;
  // The pressed opacity is scaled by the resting one. With PRESSED_OPACITY alone, a header faded
  // to 0.5 could become brighter under the finger.
  return (
    <PressableBox {...box} activeOpacity={opacity * PRESSED_OPACITY} style={[styles.header, { opacity }]}>
      <StyledImage source={image} width={imageSize} height={imageSize} resizeMode="contain" />
      <View style={styles.texts}>
        <BoxCaption
          {...useMoveActions()}
          box={box}
          aria-expanded={isExpanded}
          aria-label={[overline, shared, link, active].filter(Boolean).join(', ')}
          style={styles.name}
        >
          {shared && (
            <Tag size="small" color="surfaceTertiaryCard" contentColor="textSecondary" title={shared} />
          )}
          <Typography variant="subheadline" style={styles.fitting}>
            {overline}
          </Typography>
        </BoxCaption>
        <View style={styles.status}>
          <ApplianceConnectivityStatus
            deviceId={deviceId}
            isExpanded={isExpanded}
            batteryIcon={batteryIcon}
          />
          {!isExpanded && active && (
            <View aria-hidden={true} style={styles.active}>
              <Animation name="pulsingDot" style={styles.dot} />
              <Typography variant="caption1" color="textAccent">
                {active}
              </Typography>
            </View>
          )}
        </View>
      </View>
      {isExpanded && (
        <Fade>
          <SettingsButton deviceId={deviceId} />
        </Fade>
      )}
      <View aria-hidden={true} style={styles.button}>
        <AnimatedAccordionIcon isExpanded={isExpanded} iconSize={20} iconColor="surfaceNeutral" />
      </View>
    </PressableBox>
  );
}

function SettingsButton({ deviceId }: { deviceId: string }) {
  const { t } = useTranslation('components');
  const styles = useStyles();
  const { otaStatus } = useDevice({ deviceId });
  const hasNewUpdate = useAppSelector((state) => !!hasNewUpdateSelector(state, { deviceId }));
  // While an update loads, the badge is hidden even if hasNewUpdate is still true. The label and
  // the logged has_update_available follow the badge, so they don't mention the update then
  // either.
  const hasBadge = hasNewUpdate && otaStatus !== OtaStatus.LOADING;

  const open = () => {
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.appliance_card_settings,
      feature_code: 'cook_control',
      extra_attributes: { has_update_available: hasBadge },
    });
    modalPortal.show('DeviceSettingsDrawer', { deviceId });
  };
  const update = hasBadge && t('applianceDetailList.updateAvailable');
  return (
    <PressableOpacity
      aria-label={[t('applianceDetails.applianceSettings'), update].filter(Boolean).join(', ')}
      onPress={open}
      hitSlop={getHitSlop(BUTTON_SIZE)}
      style={styles.button}
    >
      <Icon name={hasBadge ? 'settingsWithBadge' : 'settings'} size={20} color="textSecondary" />
    </PressableOpacity>
  );
}

/**
 * Shared by the card, its header and the settings button. The card's gap is set to 0 and the body
 * brings its own top padding instead, so this space disappears together with the body when it
 * collapses.
 */
const useStyles = makeStyles((theme) => {
  const { colors, spacing } = theme;
  return {
    card: { ...getCardFrame(theme), gap: 0 },
    header: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
    texts: { flex: 1, gap: spacing.s, marginLeft: spacing.s },
    name: { alignItems: 'flex-start', gap: spacing.xs },
    // Makes long names wrap, even without a space.
    fitting: { maxWidth: '100%' },
    status: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.s },
    active: { flexDirection: 'row', alignItems: 'center' },
    dot: { width: 24, height: 24 },
    button: {
      width: BUTTON_SIZE,
      height: BUTTON_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: BUTTON_SIZE / 2,
      backgroundColor: colors.surfaceSecondaryCard,
    },
    body: { gap: spacing.s, paddingTop: spacing.s },
  };
});
