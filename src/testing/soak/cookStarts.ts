/*
 * Drives the hooks of the app's pages without the pages, to send a cook, save a favourite or
 * repeat a past cook at a given appliance and probe. The appliance's kind decides the path, since
 * hubs, ovens and cookers are started by different hooks. Where a hook only produces a sent cook,
 * `useSentCook` takes it over, in a hook run of its own or beside the first one. Dialogs opened on
 * the way are answered by the spy from `choose`, which therefore has to be in place before the
 * start.
 */
import { vi } from 'vitest';
import { useCalculatorStart } from '@/cooking/cooker/results/useCalculatorStart';
import { usePresetSaving } from '@/cooking/cooker/results/usePresetSaving';
import { type SentCook, useSentCook } from '@/cooking/cooker/setCook/useSentCook';
import { useToafPresetsResults } from '@/cooking/presets/oven/useToafPresetsResults';
import { convertToafPresetSettings } from '@/cooking/presets/ovenPresets';
import { getToafResults } from '@/cooking/presets/presetResults';
import { useStartThermometerPreset } from '@/cooking/presets/thermometer/useStartThermometerPreset';
import { usePresetSaveSettings } from '@/cooking/presets/usePresetSaveSettings';
import { useFavoriteRun } from '@/favorites/editor/useFavoriteRun';
import { useAddCookToFavorites } from '@/history/again/useAddCookToFavorites';
import { useMakeItAgain } from '@/history/again/useMakeItAgain';
import type { CookRecord } from '@/history/records/historyData';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import { resultOptions } from '../../../simulator/content/presets/trees';
import { flushHooks, runHook } from '../runHook';
import { type ApplianceKind, type CookingSpot, models } from './places';

/*
 * All ways to start a cook, with the hooks of their pages. Tests that use these must mock `useAppNavigation`,
 * `useContinueWhenFocused` and `SaveFavoriteDrawer`, which need a page.
 */

const kindOf = ({ appliance }: CookingSpot) => appliance.kind as ApplianceKind;

/** The user's choice in the app's lists of appliances and probes. */
const choiceOf = (place: CookingSpot) => ({
  deviceId: place.appliance.id,
  subDeviceId: kindOf(place) === 'hub' ? place.probe?.address : undefined,
});

const recordOf = (probe: Probe | undefined) =>
  probe && { address: probe.address, number: probe.hardware.number };

/**
 * Joins the props of different dialogs, because `choose` replaces the one function that shows
 * them. All are optional, and `choose` acts on those it finds.
 */
interface DialogProps {
  onDeviceSelected?: (device: { device_id: string }) => void;
  onProbeSelected?: (probe: object | undefined) => void;
  initialTemperature?: number;
  onPress?: (target: number | undefined) => void;
  defaultName?: string;
  favoriteData?: object;
}

/**
 * Answers the app's dialogs: the user always chooses this place, and keeps the target temperature unless another one is
 * given.
 */
export const choose = (place: CookingSpot, target?: number) =>
  vi.spyOn(modalPortal, 'show').mockImplementation(((name: string, props: DialogProps) => {
    // The callbacks run before `show` returns, so the caller's choice is already made when it gets
    // the promise.
    props.onDeviceSelected?.({ device_id: place.appliance.id });
    props.onProbeSelected?.(recordOf(place.probe));
    // With an initial temperature of 135, a `target` of 140 confirms 140, and no `target` confirms
    // 135.
    if (name === 'TargetTemperatureModal') props.onPress?.(target ?? props.initialTemperature);
    const { defaultName = '', favoriteData: data } = props;
    const model_number = models[kindOf(place)];
    if (data)
      getStore().dispatch(
        favoriteActionCreators.postFavoriteCalculation({ name: defaultName, model_number, data }),
      );
    return { promise: Promise.resolve({}) };
  }) as never);

/**
 * `deviceId` comes after the spread, so it replaces one that `sent` may contain.
 */
export const openSentCook = (deviceId: string, sent: SentCook) =>
  runHook(() => useSentCook({ ...sent, deviceId }));

/** Starts a preset like the page that shows it. */
export async function startPreset(resultNode: CalculatorAppTree, place: CookingSpot) {
  const { id: deviceId } = place.appliance;
  if (kindOf(place) === 'hub') {
    const food = { resultNode, probe: recordOf(place.probe) };
    const { current: page } = await runHook(() =>
      useStartThermometerPreset({ deviceId, multiPresetResults: [food], selectedNodes: [] } as never),
    );
    return page.startCook();
  }
  if (kindOf(place) === 'oven') {
    // The same settings serve as the initial and the current ones, as if the user had changed
    // nothing on the page.
    const cookSettings = convertToafPresetSettings(getToafResults(resultNode).cook_settings);
    const shown = { deviceId, resultNode, initialCookSettings: cookSettings, cookSettings };
    const page = await runHook(() => useToafPresetsResults(shown));
    page.current.setSelectedProbe(recordOf(place.probe) as never);
    // Choosing a probe changes the hook's state. `startCooking` must be read from `page.current`
    // after the next render, since the earlier function would still close over the old choice.
    // That is why `page` isn't destructured here, unlike in the hub's branch.
    await flushHooks();
    return page.current.startCooking();
  }
  const sent: SentCook[] = [];
  const preset = {
    deviceId,
    selectedNodes: [{ name: resultNode.name, children: [resultNode.node_id] }],
    resultOptions: resultOptions.ASC,
    values: resultNode.data?.results?.result_options,
    notifications: [],
    checkedSteps: {},
    onSent: (cook: SentCook) => void sent.push(cook),
  };
  const { current: start } = await runHook(() => useCalculatorStart(preset as never));
  start();
  // Relies on `start` calling `onSent` before it returns. If it sent nothing, the hook gets an
  // empty cook instead of undefined.
  await openSentCook(deviceId, sent[0] ?? {});
}

/** Saves a preset as a favourite, like its page does. The pages for ovens can't do that. */
export async function savePresetAsFavorite(resultNode: CalculatorAppTree, place: CookingSpot) {
  const { id: deviceId } = place.appliance;
  if (kindOf(place) === 'hub') {
    const shown = { deviceId, resultNode, selectedNodes: [] };
    const { current: page } = await runHook(() => usePresetSaveSettings(shown));
    return page.favoriteButton.onPress?.();
  }
  const values = resultNode.data?.results?.result_options ?? {};
  const shown = { deviceId, selectedNodes: [], values, notifications: [] };
  const { current: page } = await runHook(() => usePresetSaving(shown));
  page.drawer.onSave();
}

export async function saveCookAsFavorite(record: CookRecord) {
  const { current: page } = await runHook(() => useAddCookToFavorites(record, undefined));
  page.drawer.onSave(record.data.name);
}

/** Runs a favourite with these data, like its editor does. */
export async function runFavourite(data: object, place: CookingSpot) {
  const params = { modelNumber: models[kindOf(place)], variant: 'favorite' };
  // Both hooks share one render, so `useSentCook` gets an empty cook at first, and the real one as
  // soon as the run has set it and renders again.
  const { current: editor } = await runHook(() => {
    const run = useFavoriteRun({ params, data, onBegin() {} } as never);
    useSentCook(run.sentCook ?? {});
    return run;
  });
  // Baking isn't awaited, so this function can resolve while the oven's start is still under way.
  if (kindOf(place) === 'oven') void editor.bake();
  else editor.runOn([choiceOf(place)] as never);
}

/** Repeats a past cook with "Make It Again". */
export async function repeatCook(record: CookRecord, place: CookingSpot) {
  const page = await runHook(() => {
    const again = useMakeItAgain(record, undefined);
    useSentCook(again.sentCook ?? {});
    return again;
  });
  if (kindOf(place) === 'oven') return page.current.press();
  page.current.picker.onDeviceSelected([choiceOf(place)] as never);
  // The choice must be rendered before `preparation` is read below. Without nodes there, the cook
  // is left to `useSentCook` in the hook above.
  await flushHooks();
  // Start a cooker's preset from its list of steps, which the page shows first.
  const { resultNode } = page.current.preparation?.nodes ?? {};
  if (resultNode) await startPreset(resultNode, place);
}
