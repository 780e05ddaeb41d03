/*
 * Starts a preset's cook when the returned function is called. A thermometer with a weak battery
 * first brings up a warning, and `send` runs only if the user continues; otherwise it runs at
 * once. `send` then refuses if a cook is in the way, builds the payload, and dispatches it to
 * either a probe or a cooker. Device and process state is read from the store at the moment of the
 * press, not at render.
 */
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import type { SentCook } from '@/cooking/cooker/setCook/useSentCook';
import {
  getSendResults,
  getSmartCookerExtraSendData,
  type ResultValues,
} from '@/cooking/presets/calculatorResults';
import { setResultAnalytics } from '@/cooking/presets/resultAnalytics';
import { findLowBattery } from '@/cooking/setup/connectivity/pressOutcome';
import { useLateProbeStarts } from '@/cooking/setup/useLateProbeStarts';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { AlertRuleTemplate, CalculatorAppTree, CalculatorResultOption } from '@/state/calculator/types';
import { probeSelector } from '@/state/device/probeSelectors';
import { deviceBatterySelector, modelNumberSelector } from '@/state/device/selectors';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { mustEndCookFirstSelector } from '@/state/process/cookOwner';
import { findActiveCookId } from '@/state/process/ending';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Preset {
  deviceId: string;
  probeAddress?: string;
  selectedNodes: readonly CalculatorAppTree[];
  resultOptions: readonly CalculatorResultOption[];
  values: ResultValues & { name?: string };
  notifications: readonly AlertRuleTemplate[];
  checkedSteps: Record<string, boolean>;
  /** Called when a cook has been sent to a cooker, so that the component around the results can follow it. */
  onSent: (cook: SentCook) => void;
  /** Called if a probe's cook starts although the app has already reported a failure. */
  onStarted: () => void;
}

/** Returns the translation key of the warning if a battery may be too low for the cook. */
function getBatteryWarning({ deviceId, probeAddress, values }: Preset) {
  const state = getStore().getState();
  // A preset without a cooking time counts as 0, and a probe that isn't in the store has an
  // undefined level.
  return findLowBattery({
    probeLevel: probeSelector(state, { probeAddress })?.battery_level,
    hubBattery: deviceBatterySelector(state, { deviceId }),
    cookingTime: Number(values.cooking_time ?? 0),
  });
}

/** Returns a function that starts a preset on a cooker or on a thermometer's probe. */
export function useCalculatorStart(preset: Preset) {
  const { t } = useTranslation('portal', { keyPrefix: 'statusModal' });
  const { calculatorSetDevice, calculatorSetThermometers } = useSliceActions('Calculator');
  const { isFeatureSupported } = useFeatureCompatibility();
  // `beginOn` wraps the list of probes at the moment of dispatch, which is what lets `onStarted`
  // be called for a start that comes late.
  const beginOn = useLateProbeStarts({ settings: preset.values, onLateStart: preset.onStarted });

  function send() {
    const { deviceId, probeAddress = '', selectedNodes, resultOptions, values, checkedSteps } = preset;
    // Read again here because the user may have left the battery warning open for a while, and a
    // cook may have started since.
    const state = getStore().getState();
    const modelNumber = modelNumberSelector(state, { deviceId });
    const isHub = thermometerTypes.includes(modelNumber);
    // On a hub, only this probe's cook must end first. Cooks of the hub's other probes may continue.
    const target = isHub ? { deviceId, probeAddress } : { deviceId };
    const isInUse = isHub ? !!findActiveCookId(state, target) : mustEndCookFirstSelector(state, target);
    // Leaves before anything is dispatched or logged. The dialog gets the same target that was
    // checked, so a hub's dialog names the probe as well.
    if (isInUse) return modalPortal.show('EndCookModal', target);

    const sendResults = getSendResults(values, resultOptions);
    // For nodes Beef and Rare, where Rare has the children `['rare-results']`, this gives
    // `rare-results`. With no nodes or no children it is an empty string.
    const resultNodeId = selectedNodes.at(-1)?.children?.[0] ?? '';
    const processInstructions = { resultNodeId, checkedSteps };
    // Keeps the order of the choices: Beef and then Rare gives the key `Beef,Rare`. A node without
    // an id still takes its place, as an empty string.
    const historyData = {
      result_node_id: resultNodeId,
      selected_node_ids: selectedNodes.map(({ node_id }) => node_id ?? ''),
      cooking_key: selectedNodes.map(({ name }) => name).join(','),
    };

    if (isHub) {
      // A probe's cook is described by its doneness alone, such as `Rare`. Without such a node the
      // description from `getSendResults` stays.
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
      // The extra data is spread last, so it wins where both have the same key.
      const cook = {
        ...sendResults,
        ...getSmartCookerExtraSendData({ selectedNodes, isSessionUUIDSupported }),
      };
      calculatorSetDevice({ deviceId, sendResults: cook, processInstructions });
      // Passes on the command and data of the very object that was dispatched, so that whoever
      // follows the cook looks for the command that was really sent.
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

  // The battery question comes before the check for a running cook, which is made in `send`.
  // Cookers skip the question.
  return () => {
    const modelNumber = modelNumberSelector(getStore().getState(), { deviceId: preset.deviceId });
    const warning = thermometerTypes.includes(modelNumber) ? getBatteryWarning(preset) : undefined;
    if (!warning) return send();
    // Each warning key needs a second translation with `Description` appended. Cancelling only
    // closes the dialog, so nothing is sent.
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
