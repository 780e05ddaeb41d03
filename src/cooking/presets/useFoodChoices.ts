/*
 * Keeps one state object with the number of foods, the highlighted preset and a list with an entry
 * per food. `change` merges a few fields into it, and the pick actions either go through `change`
 * or edit the list with an updater function, so several calls in a row build on each other.
 * `assignAllPresetResults` replaces the whole list at once and hands out the hub's probes in
 * order.
 */
import { useCallback, useMemo, useState } from 'react';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import { modelNumberSelector } from '@/state/device/selectors';
import { getConnectivity } from '@/state/device/useConnectivity';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { MultiPresetResult } from './multiPresets';
import type { PresetsSelectionActions, PresetsSelectionState } from './selection';

interface Options {
  /** Id of the hub whose probes the foods get. */
  deviceId: string;
  /** Address of the probe for which the user opened the presets. */
  probeAddress: string | undefined;
}

/** Manages what the user has chosen for each food: its preset, its doneness and its probe. */
export function useFoodChoices({ deviceId, probeAddress }: Options) {
  const [state, setState] = useState<PresetsSelectionState>({ howMany: 1, multiPresetResults: [] });
  const change = useCallback(
    (changes: Partial<PresetsSelectionState>) => setState((current) => ({ ...current, ...changes })),
    [],
  );

  const assignAllPresetResults: PresetsSelectionActions['assignAllPresetResults'] = useStableCallback(
    (result, donenessNode, chosen) => {
      const store = getStore().getState();
      const { getProbeStatus } = getConnectivity(store, modelNumberSelector(store, { deviceId }));
      // A probe chosen along with the preset wins over the one from which the presets were opened.
      const first = chosen?.probe?.address ?? probeAddress;
      const probes = getRegisteredProbes(store, { deviceId });
      const others = probes.filter(
        ({ address = '' }) => address !== first && getProbeStatus(deviceId, address) === StatusEnum.Available,
      );
      // The preferred probe leads whatever its status, while the others must be available. With
      // three foods and two candidates, the third food gets no probe.
      const candidates = [...probes.filter(({ address }) => address === first), ...others];
      // `howMany` comes from the rendered state, so a `setHowMany` call in the same handler
      // doesn't count yet.
      change({
        multiPresetResults: Array.from({ length: state.howMany }, (_, index) => ({
          probe: candidates[index],
          ...(index === 0 && chosen?.probeNickname && { probeNickname: chosen.probeNickname }),
          resultNode: result,
          donenessNode,
        })),
      });
    },
  );

  const pickActions = useMemo(
    () => ({
      setHowMany: (howMany: number) => change({ howMany }),
      addMultiPresetResult: (result: MultiPresetResult) =>
        setState((current) => ({
          ...current,
          multiPresetResults: [...current.multiPresetResults, result],
        })),
      assignAllPresetResults,
      // An index outside the list changes nothing, and the other foods keep their objects.
      updateMultiPresetResult: (index: number, changes: Partial<MultiPresetResult>) =>
        setState((current) => ({
          ...current,
          multiPresetResults: current.multiPresetResults.map((result, at) =>
            at === index ? { ...result, ...changes } : result,
          ),
        })),
      setMultiPresetResults: (multiPresetResults: readonly MultiPresetResult[]) =>
        change({ multiPresetResults }),
    }),
    [change, assignAllPresetResults],
  );
  return { state, change, pickActions };
}
