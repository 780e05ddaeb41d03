/*
 * Begins cooks and keeps favourites without drawing the pages: it opens a page's hook through
 * `openHook` and calls the handlers that the hook returns. The kind of the place's machine picks
 * the branch, because hubs, ovens and the remaining kinds start through different hooks. Questions
 * raised on the way go to `modalPortal`, where `choose` answers them, so it has to be called
 * before a way that asks something. Where a hook reports what it sent to a pot, that report is
 * handed to `useSentCook`.
 */
import { vi } from 'vitest';
import { useCalculatorStart } from '@/cooking/cooker/results/useCalculatorStart';
import { useResultSaving } from '@/cooking/cooker/results/useResultSaving';
import { type SentCook, useSentCook } from '@/cooking/cooker/setCook/useSentCook';
import { useToafPresetsResults } from '@/cooking/presets/oven/useToafPresetsResults';
import { convertToafPresetSettings } from '@/cooking/presets/ovenPresets';
import { getToafResults } from '@/cooking/presets/presetResults';
import { useStartThermometerPreset } from '@/cooking/presets/thermometer/useStartThermometerPreset';
import { usePresetSaveSettings } from '@/cooking/presets/usePresetSaveSettings';
import { useFavoriteRun } from '@/favorites/editor/useFavoriteRun';
import { useHistoryFavorite } from '@/history/again/useHistoryFavorite';
import { useMakeItAgain } from '@/history/again/useMakeItAgain';
import type { CookRecord } from '@/history/records/historyData';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import { resultOptions } from '../../../simulator/content/presets/trees';
import { drawHooks, openHook } from '../openHook';
import { type Kind, models, type Place } from './places';

/*
 * How people begin a cook, by the hooks of the pages where they do. A test that uses these replaces `useAppNavigation`, `useGoOn` and
 * `SaveFavoriteDrawer`, which want a page.
 */

const kindOf = ({ machine }: Place) => machine.kind as Kind;

/** What the app's lists of appliances and probes are answered. */
const choiceOf = (place: Place) => ({
  deviceId: place.machine.id,
  subDeviceId: kindOf(place) === 'hub' ? place.probe?.address : undefined,
});

/**
 * Without a probe this stays undefined, so the hooks and modals are told that none was picked.
 */
const recordOf = (probe: Probe | undefined) => probe && { address: probe.address, number: probe.make.number };

interface Question {
  onDeviceSelected?: (device: { device_id: string }) => void;
  onProbeSelected?: (probe: object | undefined) => void;
  initialTemperature?: number;
  onPress?: (target: number | undefined) => void;
  defaultName?: string;
  favoriteData?: object;
}

/** People choose this place whenever they are asked, and want their food as it was unless they want another target. */
export const choose = (place: Place, target?: number) =>
  vi.spyOn(modalPortal, 'show').mockImplementation(((name: string, props: Question) => {
    props.onDeviceSelected?.({ device_id: place.machine.id });
    props.onProbeSelected?.(recordOf(place.probe));
    // Only this modal is answered through `onPress`; the `onPress` of another one stays uncalled.
    // A target of 0 would count as given, because `??` falls back to the modal's own temperature
    // only without a target.
    if (name === 'TargetTemperatureModal') props.onPress?.(target ?? props.initialTemperature);
    const { defaultName = '', favoriteData: data } = props;
    const model_number = models[kindOf(place)];
    // A question that carries favourite data is answered by posting that data to the store under
    // the suggested name.
    if (data)
      getStore().dispatch(
        favoriteActionCreators.postFavoriteCalculation({ name: defaultName, model_number, data }),
      );
    // Already resolved, so a caller that waits for the modal to close goes on at once.
    return { promise: Promise.resolve({}) };
  }) as never);

/**
 * `deviceId` comes after the spread, so it wins over one in `sent`.
 */
export const followPot = (deviceId: string, sent: SentCook) =>
  openHook(() => useSentCook({ ...sent, deviceId }));

/** A preset of any tree, from the page that shows it. */
export async function startPreset(resultNode: CalculatorAppTree, place: Place) {
  const { id: deviceId } = place.machine;
  if (kindOf(place) === 'hub') {
    const food = { resultNode, probe: recordOf(place.probe) };
    const { current: page } = await openHook(() =>
      useStartThermometerPreset({ deviceId, multiPresetResults: [food], selectedNodes: [] } as never),
    );
    return page.startCook();
  }
  if (kindOf(place) === 'oven') {
    // The same settings serve as the initial and the current ones, so the page sees a preset that
    // nobody has changed.
    const cookSettings = convertToafPresetSettings(getToafResults(resultNode).cook_settings);
    const shown = { deviceId, resultNode, initialCookSettings: cookSettings, cookSettings };
    // Keep the ref here instead of taking `current` out of it. Selecting a probe changes state,
    // and a `startCooking` from before the redraw would still see the old selection.
    const page = await openHook(() => useToafPresetsResults(shown));
    page.current.setSelectedProbe(recordOf(place.probe) as never);
    await drawHooks();
    return page.current.startCooking();
  }
  // Filled by `onSent` while `start` runs. It is read right after that call, so a cook reported
  // later isn't followed, and `followPot` then gets nothing but the device.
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
  const { current: start } = await openHook(() => useCalculatorStart(preset as never));
  start();
  await followPot(deviceId, sent[0] ?? {});
}

/** Keeps a preset among the favourites, from its page. An oven's have no heart there. */
export async function likePreset(resultNode: CalculatorAppTree, place: Place) {
  const { id: deviceId } = place.machine;
  if (kindOf(place) === 'hub') {
    const shown = { deviceId, resultNode, selectedNodes: [] };
    const { current: page } = await openHook(() => usePresetSaveSettings(shown));
    return page.favoriteButton.onPress?.();
  }
  // A preset without results is kept with no values instead of failing here.
  const values = resultNode.data?.results?.result_options ?? {};
  const shown = { deviceId, selectedNodes: [], values, notifications: [] };
  const { current: page } = await openHook(() => useResultSaving(shown));
  page.drawer.onSave();
}

/** Keeps a past cook among the favourites. */
export async function likeCook(record: CookRecord) {
  const { current: page } = await openHook(() => useHistoryFavorite(record, undefined));
  page.drawer.onSave(record.data.name);
}

/** What the favourites keep, from its editor. */
export async function runFavourite(data: object, place: Place) {
  const params = { modelNumber: models[kindOf(place)], variant: 'favorite' };
  // Both hooks share one component, so when the run sets `sentCook`, the same redraw passes it to
  // `useSentCook`. Until then that hook gets an empty object.
  const { current: editor } = await openHook(() => {
    const run = useFavoriteRun({ params, data, onBegin() {} } as never);
    useSentCook(run.sentCook ?? {});
    return run;
  });
  // The result of `bake` is dropped, so this function resolves without waiting for it.
  if (kindOf(place) === 'oven') void editor.bake();
  else editor.runOn([choiceOf(place)] as never);
}

/** "Make It Again". */
export async function makeAgain(record: CookRecord, place: Place) {
  const page = await openHook(() => {
    const again = useMakeItAgain(record, undefined);
    useSentCook(again.sentCook ?? {});
    return again;
  });
  if (kindOf(place) === 'oven') return page.current.press();
  page.current.picker.onDeviceSelected([choiceOf(place)] as never);
  // Picking an appliance may set `preparation`, which can be read from `page.current` only after a
  // redraw.
  await drawHooks();
  // A pot's preset shows its steps first.
  const { resultNode } = page.current.preparation?.nodes ?? {};
  if (resultNode) await startPreset(resultNode, place);
}
