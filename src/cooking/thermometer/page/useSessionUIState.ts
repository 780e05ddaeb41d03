/*
 * Decides which parts of a cook's page are open, from the user's saved choice and the category of
 * the cooking state. Normally a toggle is saved in the store under the session ID. During a
 * warning it changes only local state, and while an action is required the parts are closed and
 * locked. The saved choice survives both and applies again afterwards.
 */
import { useMemo, useState } from 'react';
import { CookingStateCategory } from '@/cooking/thermometer/state/cookingStateCategory';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  recordedIsGraphOpenSelector,
  recordedIsMultiSelectionOpenSelector,
  recordedSensorVisibilitySelector,
} from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { useStableCallback } from '@/ui/shared/useStableCallback';

const { AMBIENT, TARGET, INTERNAL, TIP1, TIP2, TIP3, TIP4 } = GraphKey;
/**
 * The default for sensors about which nothing is saved.
 */
const ALL_VISIBLE: Readonly<Record<string, boolean>> = Object.fromEntries(
  [AMBIENT, TARGET, INTERNAL, TIP1, TIP2, TIP3, TIP4].map((key) => [key, true]),
);

interface Page {
  sessionId: string | undefined;
  cookingStateCategory: CookingStateCategory;
}

interface Choice {
  /** The user's choice, which is saved with the cook. */
  stored: boolean;
  /** Choice while a warning is shown. Everything is closed at first, and the choice isn't saved. */
  temporary: boolean;
}

/** Whether a part of the page is open, and whether its button looks switched on. */
export function getPartState({ stored, temporary }: Choice, category: CookingStateCategory) {
  // For example, a saved `true` gives open and switched on in normal states. When an action is
  // required it gives closed, but the button still looks switched on. In a warning only
  // `temporary` counts.
  const chosen = category === CookingStateCategory.WarningOrError ? temporary : stored;
  return { isOpen: category !== CookingStateCategory.ActionRequired && chosen, appearance: chosen };
}

/** Which parts of a cook's page are open (the graph and the sensors), and which lines the graph shows. */
export function useSessionUIState({ sessionId, cookingStateCategory: category }: Page) {
  const { registerRecordedData } = useSliceActions('Device');
  const recorded = { recordedDataId: sessionId };
  const isGraphStored = useAppSelector((state) => recordedIsGraphOpenSelector(state, recorded));
  const isMultiStored = useAppSelector((state) => recordedIsMultiSelectionOpenSelector(state, recorded));
  const storedVisibility = useAppSelector((state) => recordedSensorVisibilitySelector(state, recorded));

  const [temporary, setTemporary] = useState({ graph: false, multi: false });
  const [seenCategory, setSeenCategory] = useState(category);
  // Setting state while rendering makes React render again at once, so no outdated parts appear on
  // screen. The comparison with `seenCategory` stops this from looping.
  if (category !== seenCategory) {
    setSeenCategory(category);
    // Reset on entering a warning, so that each new one starts with everything closed, even if
    // parts were opened during an earlier one.
    if (category === CookingStateCategory.WarningOrError) setTemporary({ graph: false, multi: false });
  }

  const isLocked = category === CookingStateCategory.ActionRequired;
  const graph = getPartState({ stored: isGraphStored, temporary: temporary.graph }, category);
  const multi = getPartState({ stored: isMultiStored, temporary: temporary.multi }, category);

  // Without a session there is no entry to save under, so the call does nothing.
  const record = (data: RecordedDataEntry) => sessionId && registerRecordedData({ id: sessionId, data });
  // `data` already holds the flipped saved value, while the temporary value is flipped here from
  // its latest state.
  function toggle(part: keyof typeof temporary, data: RecordedDataEntry) {
    if (!sessionId || isLocked) return;
    if (category !== CookingStateCategory.WarningOrError) record(data);
    else setTemporary((parts) => ({ ...parts, [part]: !parts[part] }));
  }

  // Saved values come last and so override the defaults. The memo keeps the same object until the
  // saved ones change.
  const sensorVisibility = useMemo(() => ({ ...ALL_VISIBLE, ...storedVisibility }), [storedVisibility]);

  // The `Preference` fields give the saved choice, which may differ from what is open during a
  // warning or a lock.
  return {
    isGraphOpen: graph.isOpen,
    isGraphOpenPreference: isGraphStored,
    isGraphToggleDisabled: isLocked,
    graphToggleAppearance: graph.appearance,
    isMultiSelectionOpen: multi.isOpen,
    isMultiSelectionOpenPreference: isMultiStored,
    isMultiSelectionToggleDisabled: isLocked,
    multiSelectionToggleAppearance: multi.appearance,
    sensorVisibility,
    toggleGraphOpen: useStableCallback(() => toggle('graph', { isGraphOpen: !isGraphStored })),
    toggleMultiSelectionOpen: useStableCallback(() =>
      toggle('multi', { isMultiSelectionOpen: !isMultiStored }),
    ),
    toggleSensorVisibility: useStableCallback((key: GraphKey) => {
      // A sensor without a saved value is visible, as in `ALL_VISIBLE`, so its first toggle saves
      // `false`.
      const isVisible = storedVisibility?.[key] ?? true;
      // Copies the other sensors' values, so that they stay in the saved map. This bypasses
      // `toggle`, so lines can be switched in any category.
      record({ sensorVisibility: { ...storedVisibility, [key]: !isVisible } });
    }),
  };
}
