/*
 * Shows a preset in two pages, first its settings and then its preparation steps, and starts the
 * cook from the second one. The parent holds the current page in `drawerType`; the buttons only
 * ask for another page through `setDrawerType`. Thermometers and cookers report a start
 * differently: a thermometer's request is followed through the store, while a sent cooker cook is
 * handed to a `SetDeviceModal`, here or in the parent. Both ways end in `succeed`, which closes
 * the drawer.
 */
import { useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { createAndResizeImageUrl } from '@/cloud/graphql/media/images';
import { DrawerTypeEnum } from '@/cooking/cooker/setCook/drawerTypes';
import { SetDeviceModal } from '@/cooking/cooker/setCook/SetDeviceModal';
import type { SentCook } from '@/cooking/cooker/setCook/useSentCook';
import { toggleStep } from '@/cooking/instructions/preparation';
import { TimesTempsPrepView } from '@/cooking/instructions/TimesTempsPrepView';
import { getDisplayResultOptions } from '@/cooking/presets/calculatorResults';
import { DrawerHeaderButton } from '@/cooking/setup/DrawerHeaderButton';
import { InsertProbeNote } from '@/cooking/setup/InsertProbeNote';
import { SaveFavoriteDrawer } from '@/cooking/setup/SaveFavoriteDrawer';
import { getErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { notificationSuccess } from '@/platform/haptics';
import { useAppSelector } from '@/state/access/hooks';
import { calculatorTypeDataSelector, presetStartStateSelector } from '@/state/calculator/selectors';
import type {
  CalculatorAppTree,
  CalculatorNodeResult,
  CalculatorResultOption,
} from '@/state/calculator/types';
import { isProbeAtHubSelector } from '@/state/device/docks';
import { isConnectedSelector } from '@/state/device/reachability';
import type { DeviceRecord } from '@/state/device/types';
import { useDevice } from '@/state/device/useDevice';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { isInternetReachableSelector, netInfoTypeSelector } from '@/state/network/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import type { RootState } from '@/state/slices';
import { HANDLE_HEIGHT } from '@/ui/design/legacy/drawer/DeprecatedDrawerBottomSheet';
import {
  DeprecatedDrawerFooter,
  type DeprecatedDrawerFooterProps,
} from '@/ui/design/legacy/drawer/DeprecatedDrawerFooter';
import { DeprecatedDrawerHeader } from '@/ui/design/legacy/drawer/DeprecatedDrawerHeader';
import { useDrawerHeights } from '@/ui/design/legacy/drawer/sheetHeight';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useFinished } from '@/ui/shared/useFinished';
import { type OpenRows, ResultsList } from './ResultsList';
import { useCalculatorStart } from './useCalculatorStart';
import { usePresetSaving } from './usePresetSaving';

/**
 * Shared fallbacks, so that missing data has the same identity on every render. A new array from
 * the selector would look like a change after each store update, and a new values object would
 * rebuild the results and reset the rows that the user has opened or closed.
 */
const NO_OPTIONS: readonly CalculatorResultOption[] = [];
const NO_VALUES: NonNullable<CalculatorNodeResult['result_options']> = {};
/**
 * Delays in ms. `DRAWER_MS`: before the drawer closes after a start, and before another screen opens after the drawer
 * has closed. `UNFOLD_MS`: before the rows of the list unfold.
 */
const DRAWER_MS = 500;
const UNFOLD_MS = 300;

export interface CalculatorResultsProps {
  /** The user's choices, from the root of the preset tree down. The preset is the first child of the last choice. */
  selectedNodes: readonly CalculatorAppTree[];
  result?: CalculatorNodeResult;
  deviceCategoryId: string;
  /** The probe that will cook. Only for thermometers. */
  probeAddress?: string;
  device: DeviceRecord;
  /** `BeforeYouBegin` shows the preparation steps. Any other page shows the preset's settings. */
  drawerType: DrawerTypeEnum;
  setDrawerType: (page: DrawerTypeEnum) => void;
  closeDrawer: () => void;
  /**
   * Without this function, a blocked start or a press on Reconnect shows the disconnected text in
   * the footer instead.
   */
  openReconnectModal?: () => void;
  /** Called when the cook has started. */
  onSuccess?: () => void;
  /**
   * For parent components that stay on the screen when the drawer closes: called when the cook has been sent. The
   * parent then renders the `SetDeviceModal`, and closes the drawer when the cooker runs. While the cook is being sent,
   * the parent passes `isCookSent`.
   */
  onCookSent?: (cook: SentCook) => void;
  isCookSent?: boolean;
}

/** A preset's settings and preparation steps, with the Start button. Fills a large drawer. */
export function CalculatorResults(props: CalculatorResultsProps) {
  const { selectedNodes, result, device, drawerType, setDrawerType, closeDrawer, onSuccess } = props;
  const { result_options: values = NO_VALUES, notifications = [], steps, tip } = result ?? {};
  const deviceId = device.device_id ?? '';
  const modelNumber = device.device?.model_number ?? '';
  // Decides how a start is followed and whether the connection check includes a probe.
  const isThermometer = thermometerTypes.includes(modelNumber);
  const { t } = useTranslation('screens', { keyPrefix: 'calculatorResults' });
  const styles = useStyles(useDrawerHeights('large').drawerHeight);
  const { navigate } = useAppNavigation();
  const resultOptions = useAppSelector((state) => resultOptionsSelector(state, props.deviceCategoryId));
  const { loading = false, data, error } = useAppSelector(presetStartStateSelector);
  // `undefined` means that the cook needs no probe. A thermometer without an address must still
  // pass a string, or the probe check would be skipped.
  const { isReady, mayStart } = useReadiness(
    deviceId,
    isThermometer ? (props.probeAddress ?? '') : undefined,
  );
  // Remembers that the user tried without a connection. The footer shows the error only while
  // `mayStart` is also false, so it disappears by itself when the connection returns.
  const [isStartBlocked, setStartBlocked] = useState(false);
  const needsFirmware = useNeedsFirmware(deviceId, values.cooking_method);

  const [checkedSteps, setCheckedSteps] = useState<Record<string, boolean>>({});
  // The length check matters because `every` returns true for an empty list. The result only
  // changes colours: the user may start without ticking any step.
  const isPrepared = !!steps?.length && steps.every((_, index) => checkedSteps[index]);

  // The sent cook is kept here only if the parent doesn't pass `onCookSent`. Otherwise the parent
  // owns it, this state stays undefined, and the modal at the end of the footer isn't rendered
  // here.
  const [ownCook, setOwnCook] = useState<SentCook>();
  const { onCookSent = setOwnCook, isCookSent = !!ownCook } = props;
  // Keeps the Start button disabled and loading during the 500 ms before the drawer closes, so
  // that a second press can't send the cook again.
  const [isLeaving, setLeaving] = useState(false);
  // `onSuccess` runs at once, while the drawer is still open. `closeDrawer` follows after the
  // delay.
  function succeed() {
    setLeaving(true);
    notificationSuccess();
    setTimeout(closeDrawer, DRAWER_MS);
    onSuccess?.();
  }
  // Follows a thermometer's start request. For a cooker the first argument stays false, so its
  // loading state never triggers this. The end of loading alone isn't success: there must be data
  // and no error.
  useFinished(isThermometer && loading, () => {
    if (data && !error) succeed();
  });

  const start = useCalculatorStart({
    deviceId,
    probeAddress: props.probeAddress,
    selectedNodes,
    resultOptions,
    values,
    notifications,
    checkedSteps,
    onSent: onCookSent,
    onStarted: succeed,
  });

  const saving = usePresetSaving({ deviceId, selectedNodes, values, notifications });

  const isBeginning = drawerType === DrawerTypeEnum.BeforeYouBegin;
  const reconnect = props.openReconnectModal ?? (() => setStartBlocked(true));
  const updateFirmware = () => {
    closeDrawer();
    setTimeout(() => navigate(SCREENS.FIRMWARE_UPDATE_FROM_MORE, { deviceId }), DRAWER_MS);
  };
  // The order of the checks decides what the user must solve first. For a sous vide preset on a
  // disconnected cooker with old firmware, the settings page offers Reconnect, then the firmware
  // update, and only then Next.
  function getPrimaryButton(): NonNullable<DeprecatedDrawerFooterProps['buttons']>[number] {
    if (isBeginning) {
      const isBusy = isCookSent || isLeaving || loading;
      // The button stays pressable without a connection, but then calls `reconnect`. It tests
      // `mayStart`, which is less strict than the `isReady` needed to get here from the settings
      // page, so a short reconnection doesn't stop the start.
      return {
        text: t('start'),
        color: isPrepared ? 'primary' : 'text',
        disabled: isBusy,
        loading: isBusy,
        actionKey: 'start',
        onPress: mayStart ? start : reconnect,
      };
    }
    if (!isReady) return { text: t('reconnect'), color: 'primary', onPress: reconnect };
    if (needsFirmware) return { text: t('updateFirmware'), color: 'primary', onPress: updateFirmware };
    return { text: t('next'), color: 'text', onPress: () => setDrawerType(DrawerTypeEnum.BeforeYouBegin) };
  }
  const disconnectedText = t(
    isThermometer ? 'common:sessionProbeStatusTitle.1' : 'common:error.applianceNotConnected',
  );
  // Only for the note about inserting the probe. A preset without one of these temperatures gives
  // NaN here, not undefined.
  const cook = {
    probe_address: props.probeAddress,
    target_temp: Number(values.target_temp),
    remove_temp: Number(values.remove_temp),
  };
  // Back moves one page at a time: from the steps to the settings, and from there to the page
  // before this component's own two.
  const previous = isBeginning ? DrawerTypeEnum.TimesTempsResults : DrawerTypeEnum.TimesTemps;

  return (
    <View style={styles.root}>
      {isBeginning ? (
        <>
          <DeprecatedDrawerHeader
            headerVariant="header1"
            title={t('instructions')}
            subtitle={t('instructionsDescription')}
            headerTextColor={isPrepared ? 'primary' : 'text'}
          />
          <View style={styles.content}>
            <TimesTempsPrepView
              steps={steps}
              tip={tip}
              checkedSteps={checkedSteps}
              onStepPress={(index) => setCheckedSteps(toggleStep(checkedSteps, index))}
              device={device}
              probeAddress={props.probeAddress}
            />
          </View>
        </>
      ) : (
        <Results {...{ selectedNodes, values, resultOptions, saving }} />
      )}
      <DeprecatedDrawerFooter
        buttons={[
          getPrimaryButton(),
          { text: t('back'), variant: 'text', color: 'text', onPress: () => setDrawerType(previous) },
        ]}
        error={isStartBlocked && !mayStart ? disconnectedText : getErrorText(error)}
        note={isBeginning && <InsertProbeNote cooks={[cook]} />}
      />
      {!isThermometer && !props.onCookSent && (
        <SetDeviceModal
          {...ownCook}
          deviceId={deviceId}
          onSuccess={succeed}
          onClosed={() => setOwnCook(undefined)}
        />
      )}
    </View>
  );
}

/**
 * Looks up the category's calculator type first, then the options stored for that type. If either
 * is not loaded, the result is the shared empty list.
 */
function resultOptionsSelector(state: RootState, categoryId: string): readonly CalculatorResultOption[] {
  const type = calculatorTypeDataSelector(state)?.[categoryId]?.calculator_type;
  return (type && state.Calculator.resultOptionsState.data?.[type]) || NO_OPTIONS;
}

/** Returns whether the appliance and the probe are connected, and whether the user may try to start. */
function useReadiness(deviceId: string, probeAddress: string | undefined) {
  const { isConnected } = useDevice({ deviceId });
  // Also check the phone's own network: after it goes offline, the cloud connection may seem to work for some more
  // seconds.
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  // For a cooker this value is ignored, as both results below test `probeAddress` first.
  const isProbeAtHub = useAppSelector((state) => isProbeAtHubSelector(state, { deviceId, probeAddress }));
  // Allow a start while the phone reconnects to the cloud: the command waits for the connection, or its failure is
  // reported.
  const isPhoneOnline = useAppSelector(
    (state) => netInfoTypeSelector(state) !== 'none' && isConnectedSelector(state, { deviceId }),
  );
  // With the cloud connection down but the phone on a network and the cooker marked as connected,
  // `isReady` is false and `mayStart` is true. A thermometer also needs its probe at the hub in
  // both cases.
  const isReady = isConnected && (probeAddress === undefined ? !isOffline : isProbeAtHub);
  return { isReady, mayStart: isReady || (isPhoneOnline && (probeAddress === undefined || isProbeAtHub)) };
}

/**
 * Only sous vide depends on the firmware here. Presets with any other method, or with none, pass
 * without a feature check.
 */
function useNeedsFirmware(deviceId: string, cookingMethod: unknown): boolean {
  const { isFeatureSupported } = useFeatureCompatibility();
  const feature = FeatureCompatibilityNameEnum.SousVide;
  return cookingMethod === COOKING_METHOD.SOUS_VIDE && !isFeatureSupported({ feature, deviceId });
}

interface ResultsProps extends Pick<CalculatorResultsProps, 'selectedNodes'> {
  values: typeof NO_VALUES;
  resultOptions: readonly CalculatorResultOption[];
  saving: ReturnType<typeof usePresetSaving>;
}

function Results({ selectedNodes, values, resultOptions, saving }: ResultsProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'calculatorResults' });
  // The height affects only `root`, which this component doesn't use, so 0 is enough.
  const styles = useStyles(0);
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // The memo is needed for more than speed: the effect below runs whenever `results` is a new
  // object, and would otherwise reset the rows on each render.
  const results = useMemo(
    () => getDisplayResultOptions({ resultOptions, result: values, tempUnit }),
    [resultOptions, values, tempUnit],
  );
  const [openRows, setOpenRows] = useState<OpenRows>({});
  // Rows start folded and unfold after a short delay. Those without subresults stay closed: two
  // results with 3 and 0 subresults give `{ 0: true, 1: false }`. New results, for example after a
  // change of temperature unit, replace what the user had opened or closed.
  useEffect(() => {
    const unfold = () =>
      setOpenRows(Object.fromEntries(results.map(({ subresults }, index) => [index, subresults.length > 0])));
    const timer = setTimeout(unfold, UNFOLD_MS);
    // Cancels the pending timer, so that old results can't set the rows of newer ones and nothing
    // runs after the page has changed.
    return () => clearTimeout(timer);
  }, [results]);

  // Used for both the page's header and the favourite drawer, so the two show the same title,
  // subtitle and image. The title joins the names of all choices in order, separated by dots.
  const header = {
    headerVariant: 'header2',
    title: selectedNodes.map(({ name }) => name).join(' • '),
    subtitle: values.name ?? '',
    avatarIcon: { uri: createAndResizeImageUrl({ fileName: values.icon, size: '128' }) },
  } as const;
  return (
    <>
      <DeprecatedDrawerHeader {...header} headerTextColor="text" />
      <DrawerHeaderButton buttonText={t('save')} onPress={saving.open} />
      <View style={styles.content}>
        <ResultsList
          results={results}
          openCollapsibles={openRows}
          onCollapsedChange={(isOpen, index) => setOpenRows((rows) => ({ ...rows, [index]: isOpen }))}
        />
      </View>
      <SaveFavoriteDrawer {...header} {...saving.drawer} />
    </>
  );
}

/**
 * The root gets a fixed height: what is left of the drawer after its handle, the bottom inset and
 * a small margin. Within it, `content` takes the space between header and footer, which keeps the
 * buttons at the bottom.
 */
const useStyles = makeStyles(({ safeAreaInsets, spacing }, drawerHeight: number) => ({
  root: { height: drawerHeight - HANDLE_HEIGHT - safeAreaInsets.bottom - spacing.sm },
  content: { flex: 1 },
}));
