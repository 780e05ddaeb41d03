/*
 * Supplies a card with the functions that edit its food, and keeps the removal temperature from
 * staying above the target. Edits build new food objects and go out through
 * `presetsSelectionActions`, either for the one index or as a whole new list. The functions work
 * on the foods of the render that made them, so a card should use those of its latest render.
 */
import { useEffectEvent, useLayoutEffect } from 'react';
import { isDeepEqual } from '@/base/isDeepEqual';
import { useTranslation } from '@/i18n/useTranslation';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import { type MultiPresetResult, type PresetSettingKey, updateResultsSettings } from '../../multiPresets';
import { getThermometerResults } from '../../presetResults';
import type { PresetsSelectionActions } from '../../selection';
import type { SelectProbeParams } from '../../useAssignProbe';

interface Options {
  multiPresetResults: readonly MultiPresetResult[];
  /** Index of the food that the card shows. */
  resultIndex: number;
  presetsSelectionActions: PresetsSelectionActions;
}

export interface SettingUpdate {
  key: PresetSettingKey;
  /**
   * Undefined clears the setting; `updateSettings` passes it on as 0.
   */
  value: number | undefined;
  applyToAll: boolean;
}

/**
 * Covers the settings that are part of the preset. The ambient alerts are kept beside it in
 * `additionalSettings` and are read separately.
 */
const getSetting = ({ resultNode }: MultiPresetResult, key: PresetSettingKey) =>
  getThermometerResults(resultNode).cook_settings[key];

/** Returns functions that change one of the foods, or all of them. */
export function useResultsCard({ multiPresetResults, resultIndex, presetsSelectionActions }: Options) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { updateMultiPresetResult, setMultiPresetResults, setHowMany } = presetsSelectionActions;
  const food = multiPresetResults[resultIndex] ?? {};

  /**
   * Returns the text of the option to change all foods. Undefined if they differ in this setting, since the user
   * wouldn't see what is overwritten.
   */
  function getApplyAllText(key: PresetSettingKey | 'ambient_alert'): string | undefined {
    const read = (result: MultiPresetResult) =>
      key === 'ambient_alert' ? result.additionalSettings?.ambientAlerts : getSetting(result, key);
    const own = read(food);
    // The comparison goes into the contents because ambient alerts are objects. Targets of 145 and
    // 145 give the text, 145 and 160 give undefined, and a single food gives undefined even though
    // it equals itself.
    const isShared = multiPresetResults.every((result) => isDeepEqual(read(result), own));
    return multiPresetResults.length > 1 && isShared ? t('applyToAllCooks') : undefined;
  }

  // For all foods, `alter` runs on each one separately, so they take the new setting but keep
  // their own probes and other values.
  function change(alter: (result: MultiPresetResult) => MultiPresetResult, applyToAll: boolean) {
    if (applyToAll) setMultiPresetResults(multiPresetResults.map(alter));
    else updateMultiPresetResult(resultIndex, alter(food));
  }

  const updateSettings = ({ key, value = 0, applyToAll }: SettingUpdate) =>
    change((multiPresetResult) => updateResultsSettings({ key, value, multiPresetResult }), applyToAll);

  // When applied to all, the foods share this one `additionalSettings` object, so it must be
  // replaced and never changed in place.
  const handleChangeAmbientTemp = ({ top, bottom }: RangeSelectorModalValue, applyToAll: boolean) => {
    const additionalSettings = { ambientAlerts: { above: top, below: bottom } };
    change((result) => ({ ...result, additionalSettings }), applyToAll);
  };

  // Probe and nickname are set together, so the nickname of the previous probe can't stay behind.
  // If no probe is chosen, both become undefined.
  const selectProbe = ({ probe }: SelectProbeParams) =>
    updateMultiPresetResult(resultIndex, { probe: probe?.probe, probeNickname: probe?.nickname });

  /**
   * Asks whether to remove the food. If the user confirms, also closes the dialog `modalID`, from which the question
   * was opened.
   */
  function openRemoveSessionPortal(modalID: string) {
    // Filters by position, since two foods may be equal in everything else. Removing index 1 of
    // three foods keeps 0 and 2, the latter moves to index 1, and the count is set to 2 to match
    // the list.
    function remove() {
      dialogs.hide(modalID);
      const others = multiPresetResults.filter((_, index) => index !== resultIndex);
      setMultiPresetResults(others);
      setHowMany(others.length);
    }
    modalPortal.show('InfoDrawer', {
      title: t('removeSessionModalTitle'),
      bodyText: t('removeSessionModalDescription'),
      buttons: [
        {
          children: t('removeSessionModalButton1'),
          variant: 'destructivePrimary',
          closeOnPress: true,
          onPress: remove,
        },
        { children: t('removeSessionModalButton2'), variant: 'transparent', closeOnPress: true },
      ],
    });
  }

  // Lower the removal temperature to the target if it is above it.
  const target = getSetting(food, 'target_temp') ?? 0;
  // Without a target nothing is corrected, as the removal temperature would otherwise drop to 0. A
  // target of 130 with a removal at 140 gives true; after the correction 130 is not above 130, so
  // the effect doesn't repeat.
  const isRemovalAboveTarget = target > 0 && (getSetting(food, 'remove_temp') ?? 0) > target;
  // Reads the latest target and foods when it runs, which lets the effect below depend on the
  // condition alone.
  const removeAtTarget = useEffectEvent(() =>
    updateSettings({ key: 'remove_temp', value: target, applyToAll: false }),
  );
  // A layout effect runs before the screen is painted, so the user shouldn't see a removal
  // temperature above the target for a moment.
  useLayoutEffect(() => {
    if (isRemovalAboveTarget) removeAtTarget();
  }, [isRemovalAboveTarget]);

  return {
    openRemoveSessionPortal,
    getApplyAllText,
    updateSettings,
    handleChangeAmbientTemp,
    selectProbe,
  };
}
