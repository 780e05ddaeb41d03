/*
 * Offers two ways to find a probe for a food, both of which end in the caller's selectProbe. The
 * drawer lets the user choose and can also take probes away from other foods, which goes through
 * updateMultiPresetResult instead. The automatic way picks from the candidates that are available
 * at that moment. Nothing is kept here: the current choice and the foods come in as options, and
 * the store is read only when it is needed.
 */
import { getProbeForAutoAssign } from '@/devices/cooks/thermometerCook';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import type { AppTreeResultsV2, ThermometerPresetSettings } from '@/state/calculator/types';
import { StatusEnum } from '@/state/device/connectivity';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { modelNumberSelector } from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { getConnectivity } from '@/state/device/useConnectivity';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { MultiPresetResult } from './multiPresets';
import type { PresetsSelectionActions } from './selection';

interface ChosenProbe {
  probe: ProbeRecord;
  /** Name that the user has given the probe for this cook only. */
  nickname?: string;
}

export interface SelectProbeParams {
  /** The selected probe. Undefined if there is none to choose. */
  probe?: ChosenProbe;
  isAutoSelected: boolean;
}

interface Food extends Pick<PresetsSelectionActions, 'updateMultiPresetResult'> {
  deviceId: string;
  currentResults: AppTreeResultsV2 & { cook_settings: ThermometerPresetSettings };
  /** Number of the food for which the user is choosing a probe, from 1. */
  currentFoodNumber: number;
  multiPresetResults: readonly MultiPresetResult[];
  selectedProbe: ChosenProbe | undefined;
  howMany: number;
  selectProbe: (choice: SelectProbeParams) => void;
}

/** Assigns a probe to one of the foods: the one that the user chooses, or the best one that is free. */
export function useAssignProbe({
  deviceId,
  currentResults,
  currentFoodNumber,
  multiPresetResults,
  selectedProbe,
  howMany,
  updateMultiPresetResult,
  selectProbe,
}: Food) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { name: foodName = '', cook_settings: settings } = currentResults;
  const cookingTime = settings.estimated_cooking_time;
  const nameFood = (number: number) => t('foodNumber', { foodName, number });

  function openSelectProbe(origin: 'preset_doneness_select' | 'preset_results') {
    logClick(SCREENS.PRESETS, {
      component_name: 'open_select_probes_drawer',
      feature_code: 'times_temps',
      extra_attributes: { origin },
    });
    const selected = selectedProbe?.probe.address ?? '';
    modalPortal.show('SelectProbesDrawer', {
      deviceId,
      singleSelect: true,
      title: howMany > 1 ? nameFood(currentFoodNumber) : foodName,
      subtitle: t('selectProbeDescription'),
      initialSelectedProbes: [{ address: selected, nickname: selectedProbe?.nickname ?? '' }],
      assignedProbes: multiPresetResults.flatMap(({ probe, probeNickname = '' }, index) => {
        const { address = '' } = probe ?? {};
        // The selected probe is left out, as it is already passed as the selection. The index is
        // that of the full list, so the numbers stay right: if food 2 of three has the selected
        // probe, the others are still named 1 and 3.
        if (!address || address === selected) return [];
        return [{ address, nickname: probeNickname, name: nameFood(index + 1) }];
      }),
      cookingTime,
      removeAssignedProbe(address) {
        // The drawer gives only an address, so the food is looked up by it. An unknown address
        // gives -1 and changes nothing.
        const index = multiPresetResults.findIndex(({ probe }) => probe?.address === address);
        if (index >= 0) updateMultiPresetResult(index, { probe: undefined, probeNickname: undefined });
      },
      onSelectProbes([choice]) {
        // The probe's record is read when the choice is made, not when the drawer opens. An empty
        // choice, or a probe that is no longer registered, selects nothing and keeps the earlier
        // choice.
        const probes = getRegisteredProbes(getStore().getState(), { deviceId });
        const probe = choice && probes.find(({ address }) => address === choice.address);
        if (probe) selectProbe({ probe: { probe, nickname: choice.nickname }, isAutoSelected: false });
      },
    });
  }

  function autoAssignProbe(candidates: readonly ProbeRecord[]) {
    const state = getStore().getState();
    const { getProbeStatus } = getConnectivity(state, modelNumberSelector(state, { deviceId }));
    const availableProbes = candidates.filter(
      ({ address = '' }) => getProbeStatus(deviceId, address) === StatusEnum.Available,
    );
    const probe = getProbeForAutoAssign(availableProbes, cookingTime);
    // Called even if no probe is found. The caller then gets an undefined probe with
    // isAutoSelected false, and so learns that there was none to assign.
    selectProbe({ probe: probe && { probe }, isAutoSelected: !!probe });
  }

  return { openSelectProbe, autoAssignProbe };
}
