import { useState } from 'react';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { wait } from '@/base/wait';
import { pendingCooks } from '@/cooking/cooker/setCook/pendingCooks';
import { useOutgoingCook } from '@/cooking/cooker/setCook/useOutgoingCook';
import type { SentCook } from '@/cooking/cooker/setCook/useSentCook';
import { useRepeatOvenCook } from '@/cooking/oven/again/useRepeatOvenCook';
import { showCookStarted } from '@/cooking/presets/showCookStarted';
import type { SelectedDevice } from '@/cooking/setup/connectivity/entries';
import { useCookStart } from '@/cooking/setup/useCookStart';
import { getNotificationData } from '@/devices/cooks/notificationData';
import { getModelNumber } from '@/history/records/cardTexts';
import type { CookRecord } from '@/history/records/historyData';
import { resetToCookerControl, resetToLiveCook } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { notificationSuccess } from '@/platform/haptics';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceCategoryNodesSelector } from '@/state/calculator/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { probeInternalTempSelector, probeSelector } from '@/state/device/probeSelectors';
import {
  deviceDeviceSelector,
  featureCompatibilitiesSelector,
  notificationCategoriesSelector,
} from '@/state/device/selectors';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useIsMounted } from '@/ui/shared/useIsMounted';
import { usePresetNodes } from './presetNodes';
import { getCookerStartData, getPresetReference, getThermometerStartData, withTarget } from './startData';

/** Delay between the vibration that confirms the start and the next screen. */
const SHOW_MS = 500;

const CookingCategoryFeatureCodeMap = {
  [COOKING_CATEGORY.MANUAL]: 'cook_control_manual',
  [COOKING_CATEGORY.CALCULATOR]: 'times_temps',
  [COOKING_CATEGORY.FAVORITE]: 'favorites',
} as const;

const getFeatureCode = (type: CookRecord['type']) =>
  CookingCategoryFeatureCodeMap[type as keyof typeof CookingCategoryFeatureCodeMap] ?? 'cook_control_manual';

/** Returns a function that repeats a past cook on an appliance that the user chooses, and then opens the new cook. */
export function useMakeItAgain(record: CookRecord, title: string | undefined) {
  const { type, data } = record;
  const modelNumber = getModelNumber(record);
  const isOven = smartToafTypes.includes(modelNumber);
  const isCooker = smartCookerTypes.includes(modelNumber);
  const isThermometer = thermometerTypes.includes(modelNumber);
  const { isFocused } = useAppNavigation();
  const openRecipe = useNavigateToOverview({ replace: true });
  const { isFeatureSupported } = useFeatureCompatibility();
  const { startCook } = useSliceActions('Device');
  const isShown = useIsMounted();
  const own = useCloseDialogWithView();
  const nodes = usePresetNodes(record);

  const { start, isStarting, error } = useCookStart();
  const [isPicking, setPicking] = useState(false);
  /** The chosen appliance. Only set while the preset's steps are shown. */
  const [prepared, setPrepared] = useState<SelectedDevice>();
  const [sentCook, setSentCook] = useOutgoingCook();

  async function show(open: () => void) {
    notificationSuccess();
    if (!isShown()) return showCookStarted();
    await wait(SHOW_MS);
    // Don't change the screen if the user has opened another one meanwhile.
    if (isShown() && isFocused()) open();
  }
  const historyData = getPresetReference(data);
  const oven = useRepeatOvenCook({
    cook: record,
    modelNumber,
    isTargetUnsure: true,
    historyData,
    start,
    show,
  });

  /**
   * Asks for the target temperature. The record only has the target from the start of the cook. If the user raised it
   * to a safe temperature later, an alert at the recorded target would come too early.
   */
  function showTargetPicker(device: SelectedDevice) {
    if (!data.target_temp) return;
    const onPress = (target: number) => startOnThermometer(device, target);
    const getUpcomingCook = (target: number) => ({
      ...withTarget(record, target).data,
      probe_address: device.subDeviceId,
    });
    const initialTemperature = data.target_temp;
    own(modalPortal.show('TargetTemperatureModal', { initialTemperature, getUpcomingCook, onPress }));
  }

  function startOnThermometer({ deviceId, subDeviceId: probeAddress }: SelectedDevice, target: number) {
    if (!probeAddress) return;
    const prepare = async () => {
      // Get a current reading first. With an old one, the alert to turn the food would come too early or never.
      await getStore().dispatch(
        deviceActionCreators.refreshReadingPromise({ deviceId, address: probeAddress }),
      );
      const state = getStore().getState();
      return getThermometerStartData(withTarget(record, target), {
        deviceId,
        probe: { ...probeSelector(state, { probeAddress }), address: probeAddress },
        initialTemp: probeInternalTempSelector(state, { probeAddress }),
        notificationCategories: notificationCategoriesSelector(state),
        hasAmbientAlerts: isFeatureSupported({
          feature: FeatureCompatibilityNameEnum.AmbientAlerts,
          deviceId,
        }),
        presetNode: deviceCategoryNodesSelector(state, { modelNumber })?.[data.preset?.path ?? ''],
      });
    };
    const open = () => resetToLiveCook({ deviceId, probeAddress });
    void start(prepare, () => show(open), [probeAddress, target]);
  }

  function startOnCooker(deviceId: string) {
    const state = getStore().getState();
    if (sentCook) return;
    const cook = getCookerStartData(record, {
      deviceDevice: deviceDeviceSelector(state, { deviceId }),
      compatibilities: featureCompatibilitiesSelector(state),
      appVersion: state.App.deviceInfo.APP_VERSION,
      notification: getNotificationData({ userId: userIdSelector(state) ?? '' }),
    });
    const historyData = { ...getPresetReference(data), state: cook };
    const sent = {
      deviceId,
      checkCommand: cook.command,
      historyPayload: { type, modelNumber, data: historyData },
    };
    // Remember the cook in `pendingCooks` if the user has left the screen. This can happen, because the picker reports
    // the appliance shortly after closing.
    if (isShown()) setSentCook(sent);
    else pendingCooks.add(sent);
    startCook({ deviceId, requestId: cook.command, data: cook, notifiesAllPhones: true });
  }

  function startOn(device: SelectedDevice) {
    logClick(SCREENS.COOKING_HISTORY_DETAIL, {
      component_name: 'make_it_again_button',
      component_content: 'Make it again',
      feature_code: getFeatureCode(type),
      model_number: modelNumber,
    });
    if (nodes.resultNode) return setPrepared(device);
    // Ignore this category. Cooks of thermometers and cookers never have it, because their presets use CALCULATOR.
    if (type === COOKING_CATEGORY.PRESET) return;
    if (isThermometer) showTargetPicker(device);
    else if (isCooker) startOnCooker(device.deviceId);
  }

  function press() {
    if (type === COOKING_CATEGORY.GUIDED_COOKING) {
      return openRecipe({
        recipeId: data.recipe_id ?? '',
        recipeName: title,
        recipeDeviceUsed: modelNumber,
        screenName: SCREENS.COOKING_HISTORY_DETAIL,
        screenLocation: 'cooking_history_detail',
        sectionName: 'make_it_again',
        sectionContent: 'Make it again',
        componentName: 'make_it_again_button',
      });
    }
    if (isOven) return void oven.choose();
    setPicking(true);
  }

  /**
   * Whether the record has the settings that the appliance needs. Old or damaged records may lack them, and the
   * appliance would then choose its own.
   */
  function hasSettings() {
    if (type === COOKING_CATEGORY.GUIDED_COOKING) return !!data.recipe_id;
    if (isOven) return !!data.cooking_methods?.length;
    if (isCooker) return data.cooking_method !== undefined || !!nodes.resultNode;
    return Object.keys(data).length > 0;
  }
  const isBusy = isCooker ? !!sentCook : isStarting || oven.hasCook;
  const isWaiting = !isCooker && !isThermometer && !isOven && !nodes.isComplete;
  return {
    press,
    isBusy: isBusy || isWaiting,
    canCook: hasSettings(),
    error,
    picker: {
      isOpen: isPicking,
      onClosed: () => setPicking(false),
      onDeviceSelected: ([device]: SelectedDevice[]) => device && startOn(device),
    },
    preparation: prepared && {
      device: prepared,
      nodes,
      close: () => setPrepared(undefined),
      isCookSent: !!sentCook,
      onCookSent: (cook: SentCook) => setSentCook({ ...cook, deviceId: prepared.deviceId }),
      onSuccess: () => {
        const { deviceId, subDeviceId: probeAddress } = prepared;
        if (probeAddress) void show(() => resetToLiveCook({ deviceId, probeAddress }));
      },
    },
    sentCook: sentCook && {
      ...sentCook,
      onSuccess() {
        const { deviceId } = sentCook;
        setSentCook(undefined);
        setPrepared(undefined);
        void show(() => resetToCookerControl({ deviceId, modelNumber }));
      },
      onClosed: () => setSentCook(undefined),
    },
  };
}
