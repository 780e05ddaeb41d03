/*
 * Derives what the results page shows around a preset's foods: other doneness choices, an outline
 * of the cook, and whether the start button and the estimated time apply. For the outline, each
 * food's temperature formulas are first resolved with that food's own settings. Only then are the
 * rules grouped across the foods, so that equal temperatures can be shown as one value. Opening
 * the settings is guarded by a warning, which a ref limits to one per mount and a stored flag can
 * turn off.
 */
import { useMemo, useRef } from 'react';
import { isUsable } from '@/cooking/setup/SelectedProbeCard';
import { convertConditionExpr } from '@/devices/cooks/convertConditionExpr';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import type {
  AlertRuleTemplate,
  CalculatorAppTree,
  CalculatorNodes,
  ThermometerPresetSettings,
} from '@/state/calculator/types';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { modelNumberSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { CookingStep } from '@/ui/shared/steps/CookingStepItem';
import { useStable } from '@/ui/shared/useStable';
import {
  areAllResultsEqual,
  combineNotifications,
  getPercentFromPercentExpr,
  type MultiPresetResult,
} from '../multiPresets';
import { getThermometerResults } from '../presetResults';
import { getParentPath } from '../treePaths';

const NO_EDIT_WARNING = 'dontShow.thermometerPresetsEditWarning';

/** A rule's temperature where it is known before the cook. Other formulas wait for the food's first reading. */
function resolveThreshold(
  { condition }: AlertRuleTemplate,
  { target_temp: targetTemp, remove_temp }: ThermometerPresetSettings,
) {
  const gte = condition?.internal_temp?.gte;
  // A number or a missing threshold passes through unchanged, and so does a formula with
  // initial_temp. The outline later tells these apart by type: what is still a string is shown as
  // a percentage.
  if (typeof gte !== 'string' || gte.includes('initial_temp')) return gte;
  // A missing or zero removal temperature falls back to the target, so a formula that needs it can
  // still be resolved.
  const removeTemp = remove_temp || targetTemp;
  return convertConditionExpr({ condition: { internal_temp: { gte } }, targetTemp, removeTemp }).internal_temp
    ?.gte;
}

/**
 * Returns a copy of the food whose rules hold resolved thresholds. The node is copied level by
 * level down to the rules, because the original belongs to the caller and must not change. Without
 * a node or rules, the food itself is returned.
 */
function resolveRules(food: MultiPresetResult): MultiPresetResult {
  const { resultNode } = food;
  const results = getThermometerResults(resultNode);
  const { cooking_state_notifications: rules } = results.cook_settings;
  if (!resultNode || !rules) return food;
  const cooking_state_notifications = rules.map((rule) => ({
    ...rule,
    ...(rule.condition && {
      condition: { internal_temp: { gte: resolveThreshold(rule, results.cook_settings) } },
    }),
  }));
  const cook_settings = { ...results.cook_settings, cooking_state_notifications };
  return { ...food, resultNode: { ...resultNode, data: { results: { ...results, cook_settings } } } };
}

interface Options {
  deviceId?: string;
  /** The tree, by path. */
  nodes: CalculatorNodes;
  multiPresetResults: readonly MultiPresetResult[];
}

/** What the results of a thermometer's preset show beside the foods themselves. */
export function usePresetsResultsContent({ deviceId = '', nodes, multiPresetResults }: Options) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { toDisplayValue } = useTemperatureConverter();
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  // One food without a probe address, or with a probe whose status isn't usable, is enough to
  // disable the button for all foods.
  const isButtonDisabled = useConnectivity(
    modelNumber,
    ({ getProbeStatus }) =>
      !multiPresetResults.every(
        ({ probe }) => probe?.address && isUsable(getProbeStatus(deviceId, probe.address)),
      ),
  );

  const [first] = multiPresetResults;
  const donenessPath = first?.donenessNode?.path;
  /** What can be chosen instead of the doneness that the foods have. */
  const donenessOptions = useMemo((): CalculatorAppTree[] => {
    // The options are found through the parent: 'root|beef|ribeye|rare' leads to
    // 'root|beef|ribeye' and its children. Without a doneness path or a loaded parent, the list is
    // empty.
    const { children = [] } = (donenessPath && nodes[getParentPath(donenessPath)]) || {};
    return children.flatMap((path) => nodes[path] ?? []);
  }, [nodes, donenessPath]);

  const overviewSteps = useMemo((): CookingStep[] => {
    function describe({ timer, condition }: AlertRuleTemplate): string {
      if (timer) return t('shortTimeValue', { time: timer });
      const threshold = condition?.internal_temp?.gte;
      if (typeof threshold === 'string') return getPercentFromPercentExpr(threshold);
      return threshold === undefined ? '' : `${toDisplayValue(threshold)}°`;
    }
    const { name: foodName = '' } = getThermometerResults(multiPresetResults[0]?.resultNode);
    const groups = combineNotifications(multiPresetResults.map(resolveRules)).map((group): CookingStep => {
      const { category, values } = group;
      const title = t('notificationCategory', { notificationCategory: category });
      // One shared value is shown only if every food has this notification and all agree. With
      // three foods but two values, the foods are listed even if both values match, as a single
      // value would seem to hold for the third food too.
      if (values[0] && areAllResultsEqual(group) && values.length === multiPresetResults.length) {
        return { title, value: describe(values[0]) };
      }
      const subItems = values.map((rule, index) => ({
        title: t('foodNumber', { foodName, number: index + 1 }),
        value: describe(rule),
      }));
      return { title, subItems };
    });
    return [{ title: t('placeFood') }, ...groups, { title: t('cookComplete') }];
  }, [multiPresetResults, t, toDisplayValue]);

  /** The time is estimated for the temperatures of the tree. */
  function shouldShowEstTime(resultNode: CalculatorAppTree | undefined): boolean {
    const { target_temp, remove_temp } = getThermometerResults(resultNode).cook_settings;
    const original = getThermometerResults(nodes[resultNode?.path ?? '']).cook_settings;
    // Both temperatures must equal those stored in the tree under the same path. A target raised
    // from 54 to 57 hides the time, and setting it back to 54 shows it again.
    return target_temp === original.target_temp && remove_temp === original.remove_temp;
  }

  const wasWarned = useRef(false);
  /** Goes on once the person knows what a change does to the preset. They are asked once for each visit. */
  const handleOpenSettingsEdit = useStable((goOn: () => void) => {
    if (wasWarned.current || getStorageBoolean(NO_EDIT_WARNING)) return goOn();
    // Set before the drawer opens, so a second attempt goes on at once even if the first was
    // cancelled.
    wasWarned.current = true;
    modalPortal.show('InfoDrawer', {
      title: t('editWarningModalTitle'),
      bodyText: t('editWarningModalBody'),
      hasCheck: true,
      onChecked: () => setStorageItem(NO_EDIT_WARNING, true),
      buttons: [
        { children: t('editWarningModalButton1'), variant: 'primary', closeOnPress: true, onPress: goOn },
        { children: t('editWarningModalButton2'), variant: 'transparent', closeOnPress: true },
      ],
    });
  });

  return { donenessOptions, overviewSteps, isButtonDisabled, shouldShowEstTime, handleOpenSettingsEdit };
}
