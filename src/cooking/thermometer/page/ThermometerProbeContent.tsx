/*
 * Builds the page of one probe's cook. usePageSession supplies the running process and the saved
 * detail, and the ids go to hooks that derive the cook's state, its errors and which panels are
 * open. The results meet in one tree: a frame, the probe's card, then graph, status, values,
 * overview and settings. When the hub drops the process, the detail takes over, so the page can
 * outlive its cook. The callbacks and lists made here keep their identity between renders, which
 * spares the children needless work.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { isSpecialEditionProbe } from '@/base/catalogue/probes';
import { useGraphDetail } from '@/cooking/thermometer/graphs/data/useGraphDetail';
import { getCookingStateCategory } from '@/cooking/thermometer/state/cookingStateCategory';
import {
  ERROR_OPACITY,
  getInternalSensorKey,
  getProbeVersionFromSensorData,
  getValidatedSensorData,
} from '@/cooking/thermometer/state/sensorKeys';
import { useSharingCookSubscription } from '@/devices/sharing/useSharingCookSubscription';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { probeHubNameSelector } from '@/state/device/docks';
import { probeAmbientTempSelector, probeSelector } from '@/state/device/probeSelectors';
import { isCloudReachableSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { pendingCookChangeSelector } from '@/state/process/selectors';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { useShallowStable } from '@/ui/shared/useShallowStable';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { CookingOverview } from './CookingOverview';
import { CookingStats } from './CookingStats';
import { CookingStatusProvider } from './CookingStatusProvider';
import { CookPageFrame } from './CookPageFrame';
import { MultiSensorLiveGraph } from './graphPanel/MultiSensorLiveGraph';
import { ProbeRowCard } from './ProbeRowCard';
import { ProbeStatusCard } from './ProbeStatusCard';
import { usePageSession } from './pageSession';
import { Settings } from './settings/Settings';
import { useFastReports } from './useFastReports';
import { useProbeErrorState } from './useProbeErrorState';
import { useSaveCookSummary } from './useSaveCookSummary';
import { useSessionProbeNickname } from './useSessionProbeNickname';
import { useSessionUIState } from './useSessionUIState';
import { useThermometerActiveCook } from './useThermometerActiveCook';

interface Props {
  deviceId: string;
  probeAddress: string;
  /** Session for which the page was opened. */
  deepLinkSessionId?: string;
  hasOtherActiveSessions: boolean;
  topInset: number;
  /** False while the page slides out. */
  isActiveContent?: boolean;
}

/**
 * One color for each entry of the subtitle below: the probe's name and the low battery text.
 * Defined out here so that the array is the same in each render.
 */
const lowBatteryColors: readonly ColorName[] = ['textSecondary', 'textDestructionPrimary'];

/** Page of one probe's cook. */
export const ThermometerProbeContent = memo(function ThermometerProbeContent(props: Props) {
  const { deviceId, probeAddress, deepLinkSessionId, isActiveContent = true } = props;
  const { hasOtherActiveSessions, topInset } = props;
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { goBack } = useAppNavigation();
  const styles = useStyles();

  // Without a process the detail may still describe the session, and sessionId can be undefined if
  // there is neither.
  const { process, sessionId, detail, title } = usePageSession({
    probeAddress,
    linkedSessionId: deepLinkSessionId,
  });
  const ids = { deviceId, probeAddress, sessionId };
  const page = useThermometerActiveCook(ids);
  const errors = useProbeErrorState(ids);
  // isCookEndedUnexpectedly dims the lower sections, blocks their touches and takes away control
  // of the cook in the settings.
  const { cook, isCookEndedUnexpectedly, navButton } = page;
  const { isFinished, internalTemp } = cook;
  // Whether the hub has closed the cook. It then accepts no changes, even if the food is still on the heat.
  const isClosed = isFinished || cook.isSummary;
  const isDocked = cook.isCharging;
  // Needs the process and isFinished from the hooks above, because the summary has to be saved
  // while the process still exists. It also tells when the confetti is due.
  const end = useSaveCookSummary({ probeAddress, sessionId, process, detail, isFinished, isDocked });
  const hubConnection = useHubConnection(deviceId);
  // Hooks have to run in each render, so without a session they get an empty id instead of being
  // skipped.
  const { showGraph } = useGraphDetail(sessionId ?? '');
  const nickname = useSessionProbeNickname(sessionId ?? '');
  // Depends on the process, not on the session id: a session known just from its saved detail has
  // no more reports to wait for.
  useFastReports({ deviceId, hasSession: !!process });

  // The raw readings serve to detect the probe's version and the sensor that gives the internal
  // temperature. The graph and the status card get the validated sensorData.
  const { probe, readings, sensorData } = useReadings(probeAddress);
  const { tip1, tip2, tip3, tip4 } = readings;
  const { ambientTemp } = probe;

  const { showInsertionWarning } = errors;
  // The insertion warning comes from the errors, not from the cook, so it is added here. The
  // category decides with the session which panels can be opened.
  const ui = useSessionUIState({
    sessionId,
    cookingStateCategory: getCookingStateCategory({ ...cook, showInsertionWarning }),
  });
  const { toggleGraph, toggleSensors } = useLoggedToggles(ui, sessionId);

  const hubName = useAppSelector((state) => probeHubNameSelector(state, { deviceId, probeAddress }));
  // The nickname of this session takes precedence over the probe's name. Missing parts are dropped
  // before joining: 'Probe 1' and 'Kitchen' give 'Probe 1 • Kitchen', while 'Probe 1' without a
  // hub name stays 'Probe 1' with no dot.
  const probeName = [nickname || probe.name, hubName].filter(Boolean).join(' • ');
  // The array is new in each render. useShallowStable returns the previous one while its entries
  // are equal, so the card doesn't see a changed prop.
  const subtitle = useShallowStable(cook.isLowBattery ? [probeName, t('lowBattery')] : [probeName]);
  // A finished cook shows its graph even if the user had closed it. CookingStats is then left out,
  // since it appears just without the graph.
  const hasGraphOpen = ui.isGraphOpen || isFinished;
  // The ids in the form that the children share. They expect a string, so a missing session
  // becomes an empty one.
  const shown = { deviceId, probeAddress, sessionId: sessionId ?? '' };
  // The user's new target, until the hub has received it. Reports still contain the old target until then.
  const pendingTarget = useAppSelector((state) => pendingCookChangeSelector(state, shown)?.targetTemp);
  // The settings and the subscription to the cook's users wait for this, so that they don't delay
  // the first picture of the page. The subscription also needs isActiveContent: during a slide two
  // pages are mounted, and the leaving one gives it up at once.
  const isPainted = useIsPainted();
  // The target shown is the first that exists of the pending one, the process's and the saved one:
  // with 150 pending and 135 reported, it is 150. Settings gets the process's target and isClosed
  // instead of isFinished, so that it also locks for a cook that was ended early. Graph and sensor
  // key use measuredTemp, while the frame gets internalTemp. A disconnected hub hides the ambient
  // value in the stats. The confetti comes last and outside the frame, so that it covers the whole
  // page.
  return (
    <>
      {isPainted && isActiveContent && !!sessionId && <CookUsersSubscription sessionId={sessionId} />}
      <CookPageFrame
        color={page.backgroundColor}
        topInset={topInset}
        hasOtherActiveSessions={hasOtherActiveSessions}
        sessionId={shown.sessionId}
        deviceId={deviceId}
        internalTemp={internalTemp}
        rightComponent={navButton && <LoadingButton {...navButton} size="mini" style={styles.navButton} />}
        onBackPress={goBack}
      >
        <CookingStatusProvider
          {...shown}
          cook={cook}
          hasMultiSensorOpen={ui.isMultiSelectionOpen}
          hasGraphOpen={hasGraphOpen}
        >
          <ProbeRowCard
            title={title || t('manual')}
            subtitle={subtitle}
            subtitleColors={cook.isLowBattery ? lowBatteryColors : undefined}
            batteryIconColor={cook.isLowBattery ? 'textDestructionPrimary' : undefined}
            probeAddress={probeAddress}
            graphToggleAppearance={ui.graphToggleAppearance}
            isGraphToggleDisabled={ui.isGraphToggleDisabled}
            showGraphUnavailableWarning={!hubConnection.hasWifiConnection && !showGraph && !isFinished}
            multiSelectionToggleAppearance={ui.multiSelectionToggleAppearance}
            isMultiSelectionToggleDisabled={ui.isMultiSelectionToggleDisabled}
            showMultiSensorButton={getProbeVersionFromSensorData(readings) !== 'v1'}
            isFinished={isFinished}
            isCookEndedUnexpectedly={isCookEndedUnexpectedly}
            isTemperatureShown={page.title.isTemperature}
            showWifiOff={!hubConnection.hasWifiConnection && hubConnection.isOnBluetooth && !isFinished}
            handleWifiOffOnPress={hubConnection.reconnect}
            onToggleGraph={toggleGraph}
            onToggleMultiSelection={toggleSensors}
          />
          <View style={styles.sections}>
            <MultiSensorLiveGraph
              {...shown}
              isShow={hasGraphOpen}
              isFinished={isFinished}
              isDisconnected={cook.isDisconnected}
              ending={isFinished ? page : undefined}
              startTime={detail?.createdAt}
              showMultiSensor={ui.isMultiSelectionOpen}
              sensorData={sensorData}
              ambientTemp={ambientTemp}
              internalTemp={cook.measuredTemp}
              gradientBaseColor={page.multiSensorGradientBaseColor}
              sensorVisibility={ui.sensorVisibility}
              onToggleSensorVisibility={ui.toggleSensorVisibility}
              onToggleMultiSensor={ui.toggleMultiSelectionOpen}
              hasWifiConnection={hubConnection.hasWifiConnection}
            />
            <ProbeStatusCard
              {...shown}
              page={page}
              hasMultiSensorOpen={ui.isMultiSelectionOpen}
              hasGraphOpen={hasGraphOpen}
              gradientBaseColor={page.multiSensorGradientBaseColor}
              sensorData={sensorData}
              hasOtherActiveSessions={hasOtherActiveSessions}
              internalSensorKey={getInternalSensorKey({
                internalTemp: cook.measuredTemp,
                tip1Temp: tip1,
                tip2Temp: tip2,
                tip3Temp: tip3,
                tip4Temp: tip4,
              })}
            />
            <View collapsable={false} style={[styles.sections, isCookEndedUnexpectedly && styles.ended]}>
              {!hasGraphOpen && (
                <CookingStats
                  estimatedRemain={cook.estimatedRemainingTime}
                  ambientTemp={cook.isDisconnected ? undefined : ambientTemp}
                  targetTemp={pendingTarget ?? process?.target_temp ?? detail?.targetTemp}
                  hasError={errors.hasError || cook.isDisconnected}
                />
              )}
              <CookingOverview
                {...shown}
                cookingStateNotifications={cook.cookingStateNotifications}
                stateNotificationId={cook.stateNotificationId}
                isStart={cook.isStart}
                isFinished={isFinished}
                sessionType={process?.type}
              />
              {isPainted && (
                <Settings
                  deviceId={deviceId}
                  sessionId={shown.sessionId}
                  targetTemp={process?.target_temp}
                  sessionNotifications={process?.session_notifications}
                  cookingStateNotifications={cook.cookingStateNotifications}
                  isFinished={isClosed}
                  canControlCook={cook.canControlCook && !isCookEndedUnexpectedly}
                />
              )}
            </View>
          </View>
        </CookingStatusProvider>
      </CookPageFrame>
      {end.isConfettiDue && (
        <View style={styles.confetti}>
          <Animation
            name={isSpecialEditionProbe(probe.modelVariant) ? 'cookComplete250Confetti' : 'cookComplete'}
            loop={false}
            resizeMode="cover"
            onAnimationFinish={end.endConfetti}
            style={StyleSheet.absoluteFill}
          />
        </View>
      )}
    </>
  );
});

/**
 * Keeps the list of the cook's users up to date. A separate component, so that the page doesn't render again for it.
 */
function CookUsersSubscription({ sessionId }: { sessionId: string }) {
  useSharingCookSubscription(sessionId);
  return null;
}

/**
 * Selects just the fields of the probe that the page uses, and separates the four tips from the
 * rest.
 */
function useReadings(probeAddress: string) {
  // The selector creates a new object on each run. shallowEqual compares its fields, without which
  // each change anywhere in the store would render the page again.
  const { tip1, tip2, tip3, tip4, ...probe } = useAppSelector((state) => {
    // The record is missing while the probe is unknown. Its fields are then undefined rather than
    // an error.
    const record = probeSelector(state, { probeAddress });
    return {
      name: record?.name,
      modelVariant: record?.model_variant,
      ambientTemp: probeAmbientTempSelector(state, { probeAddress }),
      tip1: record?.tip1_temp,
      tip2: record?.tip2_temp,
      tip3: record?.tip3_temp,
      tip4: record?.tip4_temp,
    };
  }, shallowEqual);
  // Rebuilt in each render, unlike sensorData, which keeps its identity as long as the validated
  // values are equal.
  const readings = { tip1, tip2, tip3, tip4 };
  return { probe, readings, sensorData: useShallowStable(getValidatedSensorData(readings)) };
}

/** Returns functions that open and close the graph and the sensors. Each use is logged for analytics. */
function useLoggedToggles(ui: ReturnType<typeof useSessionUIState>, sessionId: string | undefined) {
  // isOpen is the state before the press, so an open panel is logged as 'close', the action that
  // the user takes.
  const logToggle = (component_name: keyof typeof ComponentNames, isOpen: boolean) =>
    logClick(SCREENS.THERMOMETER_ACTIVE_COOK, {
      component_name,
      feature_code: 'active_cook',
      component_content_id: sessionId,
      component_content: isOpen ? 'close' : 'open',
    });
  // The stable callback keeps its identity for the card, yet works with the `ui` of the latest
  // render. Logging comes first, while isGraphOpen still has its old value.
  const toggleGraph = useStableCallback(() => {
    logToggle(ComponentNames.graph_toggle, ui.isGraphOpen);
    ui.toggleGraphOpen();
  });
  // Same order as above: log the old state, then toggle.
  const toggleSensors = useStableCallback(() => {
    logToggle(ComponentNames.multi_sensor_toggle, ui.isMultiSelectionOpen);
    ui.toggleMultiSelectionOpen();
  });
  return { toggleGraph, toggleSensors };
}

/** Returns how the hub is connected, and a function that reconnects it. */
function useHubConnection(deviceId: string) {
  const { connect } = useSliceActions('Device');
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // A clock that has drifted counts as no connection, even if the cloud can be reached. The
  // selector returns a boolean, so other changes of the device don't cause a render.
  const hasWifiConnection = useAppSelector(
    (state) => isCloudReachableSelector(state, { deviceId }) && !hasTimeDriftSelector(state),
  );
  // Independent of the value above. The combination of no WiFi but Bluetooth is what makes the
  // card offer to reconnect; an unknown device counts as not on Bluetooth.
  const isOnBluetooth = useAppSelector((state) => !!deviceSelector(state, { deviceId })?.is_bt_connected);
  // Reads the model number at the time of the press, so it can be passed on although it may have
  // loaded after the first render.
  const reconnect = useStableCallback(() => connect({ deviceId, modelNumber, isReconnect: true }));
  return { hasWifiConnection, isOnBluetooth, reconnect };
}

/**
 * `ended` blocks touches as well as dimming, because buttons of a cook that is gone could do
 * nothing. The confetti lies above everything with its zIndex, but lets touches through, so the
 * page stays usable while it plays. The minimum width keeps the button in the bar from shrinking
 * with a short label.
 */
const useStyles = makeStyles(({ spacing }) => ({
  navButton: { minWidth: 112 },
  sections: { gap: spacing.m, paddingHorizontal: spacing.s },
  ended: { opacity: ERROR_OPACITY, pointerEvents: 'none' },
  confetti: { ...StyleSheet.absoluteFill, pointerEvents: 'none', zIndex: 20 },
}));
