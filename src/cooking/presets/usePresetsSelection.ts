/*
 * Decides what a press on a preset does: open it, highlight it so that the user can choose the
 * number of foods, or show a drawer first. The calculator passed in owns the position in the tree,
 * while `useFoodChoices` owns the choices, and this hook keeps the two in step. For a thermometer,
 * effects fill the list when a result appears and open the results once the list is complete. A
 * new tree, going back, a search hit and a refresh reset the choices.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { impactLight, selectionTick } from '@/platform/haptics';
import { showSystemAlert } from '@/platform/systemDialogs';
import { useSliceActions } from '@/state/access/hooks';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import { getStore } from '@/state/access/store';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { PresetsDeviceEnum } from './presetsDevice';
import type { PresetsSelectionActions } from './selection';
import { getParentPath, isNodeLastFoodSection, ROOT } from './treePaths';
import { type CalculatorActions, type CalculatorState, getTreeVersion } from './useCalculatorByPath';
import { useFoodChoices } from './useFoodChoices';

const NO_INDIRECT_HEAT_DRAWER = 'dontShow.indirectHeatDrawer';
const NO_PROBE_REQUIRED_DRAWER = 'dontShow.presetProbeRequiredModal';

/**
 * Leaves out `howMany`, so a reset keeps the number of foods.
 */
const nothingPicked = { highlightedPresetPath: undefined, multiPresetResults: [] };

interface Options {
  deviceId: string;
  /** Address of the probe for which the user opened the presets. */
  probeAddress?: string;
  deviceCategoryId: string;
  presetsDeviceType: PresetsDeviceEnum;
  calculatorState: Pick<CalculatorState, 'nodes' | 'currentNode' | 'resultNode' | 'selectedNodes'>;
  calculatorActions: Pick<CalculatorActions, 'selectNode' | 'unselectNode' | 'refresh'>;
}

/** Handles presses on presets, and keeps the choices for each food while the presets are open. */
export function usePresetsSelection({
  deviceId,
  probeAddress,
  deviceCategoryId,
  presetsDeviceType,
  calculatorState: { nodes, currentNode, resultNode, selectedNodes },
  calculatorActions: { selectNode, unselectNode, refresh },
}: Options) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { addCalculatorSearchHistory, clearCalculatorSearch } = useSliceActions('Calculator');
  const isThermometer = presetsDeviceType === PresetsDeviceEnum.THERMOMETER;
  // Limits the probe drawer to once while the presets are open, even if the user doesn't tick its
  // box.
  const wasProbeRequiredShown = useRef(false);

  const { state, change, pickActions } = useFoodChoices({ deviceId, probeAddress });
  const { assignAllPresetResults } = pickActions;
  const { howMany, highlightedPresetPath, multiPresetResults } = state;

  // If there is a new tree, forget all choices.
  const treeVersion = getTreeVersion(nodes);
  // Comparing during render lets React start over with the cleared choices before it paints. An
  // effect would show the old choices with the new tree for a moment.
  const [pickedFrom, setPickedFrom] = useState(treeVersion);
  if (treeVersion !== pickedFrom) {
    setPickedFrom(treeVersion);
    change(nothingPicked);
  }

  const handleSelectNode = useStableCallback((path: string) => {
    if (highlightedPresetPath) change({ highlightedPresetPath: undefined });
    impactLight();
    selectNode(path);
  });

  const handleSelectPreset = useStableCallback((path: string) => {
    const node = nodes[path];
    if (!node) return showSystemAlert(t('errorTitle'), t('presetNotFound'));
    const open = () => handleSelectNode(path);
    const { is_indirect_heat: isIndirect, temp_based_only: needsProbe } = node.data ?? {};

    // With a single probe there is nothing to choose, so the food opens at once. With another
    // number, including none, the food is only highlighted.
    if (isThermometer && isNodeLastFoodSection(nodes, path)) {
      if (getRegisteredProbes(getStore().getState(), { deviceId }).length === 1) {
        open();
        return change({ howMany: 1 });
      }
      const parent = getParentPath(path);
      // A search hit can lie elsewhere in the tree, so its parent is opened first. This must come
      // before the highlight is set, because `handleSelectNode` clears an existing one.
      if (currentNode?.path !== parent) handleSelectNode(parent);
      change({ highlightedPresetPath: path });
      return selectionTick();
    }
    // The drawer takes over and opens the preset from its own button. A preset that is also
    // `temp_based_only` therefore shows just this drawer, unless it has been switched off.
    if (isIndirect && !getStorageBoolean(NO_INDIRECT_HEAT_DRAWER)) {
      modalPortal.show('IndirectHeatDrawer', {
        onContinue: open,
        setDontShow: (isChecked) => setStorageItem(NO_INDIRECT_HEAT_DRAWER, isChecked),
      });
      return;
    }
    const shouldRequireProbe = !isThermometer && needsProbe && !wasProbeRequiredShown.current;
    if (shouldRequireProbe && !getStorageBoolean(NO_PROBE_REQUIRED_DRAWER)) {
      wasProbeRequiredShown.current = true;
      modalPortal.show('ProbeRequiredDrawer', {
        onContinue: open,
        onChecked: () => setStorageItem(NO_PROBE_REQUIRED_DRAWER, true),
      });
      return;
    }
    open();
  });

  const handleUnselectNode = useStableCallback((path: string) => {
    // The root has no level above it to return to.
    if (!path || path === ROOT) return;
    unselectNode(path);
    change(nothingPicked);
    impactLight();
    logClick(SCREENS.PRESETS, {
      feature_code: 'times_temps',
      section_name: nodes[path]?.section_key,
      component_name: 'times_temps_selected_card',
      component_content: nodes[path]?.name,
    });
  });

  const handleSelectSearchResults: PresetsSelectionActions['handleSelectSearchResults'] = useStableCallback(
    (hit) => {
      addCalculatorSearchHistory({ deviceCategoryId, text: hit.name });
      clearCalculatorSearch();
      // Forget the choices so far, because they belong to another food.
      change(nothingPicked);
      handleSelectPreset(hit.path ?? '');
    },
  );

  // Food without a choice of doneness gets its preset as soon as the preset opens. Do this only once, because the user
  // may empty the list later.
  const assignFirst = useEffectEvent(() => {
    if (multiPresetResults.length === 0) assignAllPresetResults(resultNode);
  });
  // As a boolean, it stays the same when one result replaces another, so the effect below doesn't
  // run again.
  const hasResult = !!resultNode;
  // A layout effect fills the list before the browser or phone paints the result without foods.
  useLayoutEffect(() => {
    if (isThermometer && hasResult) assignFirst();
  }, [isThermometer, hasResult]);

  // Open the results when the last food has its doneness. Their page shows the choices that led to the first food.
  const donenessPath = multiPresetResults[0]?.donenessNode?.path;
  // With `howMany` at 2, one entry isn't enough and the second completes the list.
  const isComplete = multiPresetResults.length === howMany;
  const openResults = useEffectEvent((path: string) => {
    // Skips the selection if the results of this doneness are open already.
    if (!resultNode || selectedNodes.at(-1)?.path !== path) selectNode(path);
  });
  // Depends on the first food's doneness path only, so changing the doneness of a later food
  // doesn't open the results again.
  useEffect(() => {
    if (isThermometer && isComplete && donenessPath) openResults(donenessPath);
  }, [isThermometer, isComplete, donenessPath]);

  /** Loads the presets again, and returns to the first level without any choices. */
  const handleRefresh = useStableCallback(() => {
    change(nothingPicked);
    refresh();
  });

  const presetsSelectionActions = useMemo(
    (): PresetsSelectionActions => ({
      ...pickActions,
      handleSelectSearchResults,
      handleSelectPreset,
      handleSelectNode,
      handleUnselectNode,
    }),
    [pickActions, handleSelectSearchResults, handleSelectPreset, handleSelectNode, handleUnselectNode],
  );
  return { presetsSelectionState: state, presetsSelectionActions, handleRefresh };
}
