/*
 * Derives what the results page shows from the chosen foods and the preset tree. The first food
 * sets the doneness options and the food name, while the steps and the state of the button take
 * every food into account. Nothing here changes the choices; the only thing stored is that the
 * user switched off the edit warning.
 */
import { useMemo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useStorageBoolean } from '@/state/access/storage';
import type { AlertRuleTemplate, CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { StatusEnum } from '@/state/device/connectivity';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import type { CookingStep } from '@/ui/shared/steps/CookingStepItem';
import {
  areAllResultsEqual,
  combineNotifications,
  getPercentFromPercentExpr,
  type MultiPresetResult,
} from './multiPresets';
import { getThermometerResults } from './presetResults';
import { getParentPath } from './treePaths';
import { useEditWarning } from './useEditWarning';

interface Options {
  deviceId?: string;
  nodes: CalculatorNodes;
  multiPresetResults: readonly MultiPresetResult[];
}

/** Returns the texts and options for the page that shows the chosen foods for a thermometer. */
export function usePresetsResultsContent({ deviceId = '', nodes, multiPresetResults }: Options) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { toDisplayValue } = useTemperatureConverter();
  const [isWarningOff, setWarningOff] = useStorageBoolean('dontShow.thermometerPresetsEditWarning');

  const donenessPath = multiPresetResults[0]?.donenessNode?.path;
  // The options are the chosen doneness and its siblings, found through their parent. Paths
  // without a node are left out, and without a chosen doneness the list is empty.
  const donenessOptions = useMemo((): CalculatorAppTree[] => {
    const paths = (donenessPath && nodes[getParentPath(donenessPath)]?.children) || [];
    return paths.flatMap((path) => nodes[path] ?? []);
  }, [nodes, donenessPath]);

  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // One food without a probe, or with a probe in another state than these two, is enough to
  // disable the button. An empty list doesn't disable it.
  const isButtonDisabled = useConnectivity(modelNumber, ({ getProbeStatus }) =>
    multiPresetResults.some(({ probe }) => {
      const status = probe?.address && getProbeStatus(deviceId, probe.address);
      return status !== StatusEnum.Available && status !== StatusEnum.LowBattery;
    }),
  );

  // A timer wins over a temperature. A text threshold is shown as a percentage, and a number is
  // converted to the user's unit. The type check lets a threshold of 0 through, which a plain
  // truth check would drop.
  function formatRule({ timer, condition }: AlertRuleTemplate): string {
    if (timer) return t('shortTimeValue', { time: timer });
    const threshold = condition?.internal_temp?.gte;
    if (typeof threshold === 'string') return getPercentFromPercentExpr(threshold);
    return typeof threshold === 'number' ? `${toDisplayValue(threshold)}°` : '';
  }
  const foodName = getThermometerResults(multiPresetResults[0]?.resultNode).name ?? '';
  const overviewSteps: CookingStep[] = [
    { title: t('placeFood') },
    ...combineNotifications(multiPresetResults).map((group) => {
      const title = t('notificationCategory', { notificationCategory: group.category });
      const values = group.values.map(formatRule);
      // One value stands for all foods only if each food has the rule and the values agree. Three
      // foods with three equal values give one line, but two equal values for three foods are
      // listed separately.
      const isOfAll = values.length === multiPresetResults.length && areAllResultsEqual(group);
      if (isOfAll) return { title, value: values[0] };
      const subItems = values.map((value, index) => ({
        title: t('foodNumber', { foodName, number: index + 1 }),
        value,
      }));
      return { title, subItems };
    }),
    { title: t('cookComplete') },
  ];

  /** Whether to show the estimated time. It only applies to the preset's own temperatures. */
  function shouldShowEstTime(resultNode: CalculatorAppTree | undefined): boolean {
    // Compares the settings on screen with those in the tree at the same path. If the tree says 63
    // and the user has set 60, the estimate is hidden.
    const shown = getThermometerResults(resultNode).cook_settings;
    const preset = getThermometerResults(nodes[resultNode?.path ?? '']).cook_settings;
    return shown.target_temp === preset.target_temp && shown.remove_temp === preset.remove_temp;
  }

  const handleOpenSettingsEdit = useEditWarning({
    texts: 'presets',
    isOff: !!isWarningOff,
    disableWarning: () => setWarningOff(true),
  });

  return { donenessOptions, overviewSteps, isButtonDisabled, shouldShowEstTime, handleOpenSettingsEdit };
}
