import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import type { SentCook } from '@/cooking/cooker/setCook/useSentCook';
import {
  getSendResults,
  getSmartCookerExtraSendData,
  type ResultValues,
} from '@/cooking/presets/calculatorResults';
import { setResultAnalytics } from '@/cooking/presets/resultAnalytics';
import { useLateProbes } from '@/cooking/setup/useLateProbes';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { AlertRuleTemplate, CalculatorAppTree, CalculatorResultOption } from '@/state/calculator/types';
import { probeSelector } from '@/state/device/probeSelectors';
import { deviceBatterySelector, modelNumberSelector } from '@/state/device/selectors';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { findOccupant } from '@/state/process/ending';
import { isTakenSelector } from '@/state/process/whose';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Preset {
  deviceId: string;
  probeAddress?: string;
  selectedNodes: readonly CalculatorAppTree[];
  resultOptions: readonly CalculatorResultOption[];
  values: ResultValues & { name?: string };
  notifications: readonly AlertRuleTemplate[];
  checkedSteps: Record<string, boolean>;
  /** The cooker's cook is on its way and wants to be followed. */
  onSent: (cook: SentCook) => void;
  /** A probe's cook that had failed to start runs after all. */
  onBegun: () => void;
}

/** The text that warns of a cook which a battery may not survive. */
function getBatteryWarning({ deviceId, probeAddress, values }: Preset) {
  const state = getStore().getState();
  const cookingTime = Number(values.cooking_time ?? 0);
  const hub = deviceBatterySelector(state, { deviceId });
  const isProbeEnough = hasEnoughBattery({
    batteryLevel: probeSelector(state, { probeAddress })?.battery_level ?? 0,
    cookingTime,
    type: 'probe',
  });
  const isHubEnough = hasEnoughBattery({
    batteryLevel: hub?.battery_level ?? 0,
    hubBatteryStatus: hub?.battery_status ?? BatteryStatus.Discharging,
    cookingTime,
    type: 'hub',
  });
  if (isProbeEnough) return isHubEnough ? undefined : 'hubBatteryLow';
  return isHubEnough ? 'probeBatteryLow' : 'notEnoughBattery';
}

/** Starts a preset on a cooker or on a thermometer's probe. */
export function useCalculatorStart(preset: Preset) {
  const { t } = useTranslation('portal', { keyPrefix: 'statusModal' });
  const { calculatorSetDevice, calculatorSetThermometers } = useSliceActions('Calculator');
  const { isFeatureSupported } = useFeatureCompatibility();
  const beginOn = useLateProbes({ settings: preset.values, onBegun: preset.onBegun });

  function send() {
    const { deviceId, probeAddress = '', selectedNodes, resultOptions, values, checkedSteps } = preset;
    const state = getStore().getState();
    const modelNumber = modelNumberSelector(state, { deviceId });
    const isHub = thermometerTypes.includes(modelNumber);
    // The cooks of a hub's other probes go on.
    const place = isHub ? { deviceId, probeAddress } : { deviceId };
    const isTaken = isHub ? !!findOccupant(state, place) : isTakenSelector(state, place);
    if (isTaken) return modalPortal.show('EndCookModal', place);

    const sendResults = getSendResults(values, resultOptions);
    const resultNodeId = selectedNodes.at(-1)?.children?.[0] ?? '';
    const processInstructions = { resultNodeId, checkedSteps };
    const historyData = {
      result_node_id: resultNodeId,
      selected_node_ids: selectedNodes.map(({ node_id }) => node_id ?? ''),
      cooking_key: selectedNodes.map(({ name }) => name).join(','),
    };

    if (isHub) {
      const doneness = selectedNodes.find(({ section_name }) => section_name === 'Doneness');
      calculatorSetThermometers({
        selectedDevices: beginOn([{ deviceId, subDeviceId: probeAddress }]),
        resultData: {
          sendResults: doneness ? { ...sendResults, description: doneness.name } : sendResults,
          notifications: [...preset.notifications],
        },
        processInstructions,
        historyData,
      });
    } else if (smartCookerTypes.includes(modelNumber)) {
      const { SessionUuid } = FeatureCompatibilityNameEnum;
      const isSessionUUIDSupported = isFeatureSupported({ feature: SessionUuid, deviceId });
      const cook = {
        ...sendResults,
        ...getSmartCookerExtraSendData({ selectedNodes, isSessionUUIDSupported }),
      };
      calculatorSetDevice({ deviceId, sendResults: cook, processInstructions });
      preset.onSent({
        checkCommand: cook.command,
        historyPayload: { type: cook.category, modelNumber, data: { state: cook, ...historyData } },
      });
    }
    setResultAnalytics({
      eventName: 'times_temps.result.set_cook',
      result: values,
      selectedNodes,
      modelNumber,
    });
  }

  return () => {
    const modelNumber = modelNumberSelector(getStore().getState(), { deviceId: preset.deviceId });
    const warning = thermometerTypes.includes(modelNumber) ? getBatteryWarning(preset) : undefined;
    if (!warning) return send();
    modalPortal.show('InfoModal', {
      size: 'small',
      title: t(warning),
      description: t(`${warning}Description`),
      buttons: [
        { text: t('cancel'), closeOnPress: true },
        { text: t('continue'), color: 'textDestructionPrimary', closeOnPress: true, onPress: send },
      ],
    });
  };
}
