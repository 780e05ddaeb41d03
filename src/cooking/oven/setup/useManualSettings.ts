import { useMemo, useState } from 'react';
import { cookingFunctions, type ReheatPreset } from '@/base/catalogue/cookingFunctions';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { getCookSettings, getReheatPresetSettings } from '@/cooking/oven/settings/cookDefaults';
import type { ChosenCookSettings, CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useToafCookSettings } from '@/cooking/oven/settings/useToafCookSettings';
import { useAppSelector } from '@/state/access/hooks';
import { cookingSettingsSelector } from '@/state/cookControl/selectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Options {
  deviceId: string;
  /** Initial method of the first cooking function. */
  cookingMethod: CookingMethod;
  /** Settings of a stopped cook that the user is setting up again. */
  initialSettings?: ChosenCookSettings;
}

/**
 * Returns the settings of a manual cook: the user's choices on this screen, and otherwise the settings of the last
 * cook.
 */
export function useManualSettings({ deviceId, cookingMethod, initialSettings }: Options) {
  const {
    cookSettings: chosen,
    setCookSettings,
    updateCookSettings,
  } = useToafCookSettings(initialSettings ?? { cooking_methods: [{ cooking_method: cookingMethod }] });
  const previousCookingSettings = useAppSelector((state) => cookingSettingsSelector(state, { deviceId }));
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const cookSettings = useMemo(
    () => getCookSettings({ cookSettings: chosen, previousCookingSettings, tempUnit }),
    [chosen, previousCookingSettings, tempUnit],
  );

  /** The selected preset, and the settings that it replaced. */
  const [selection, setSelection] = useState<{ preset: ReheatPreset; replaced: OvenCookSettings }>();
  const selectedPreset = selection?.preset;
  function pressPreset(preset: ReheatPreset, hasProbe: boolean) {
    if (selection && preset === selectedPreset) {
      setCookSettings(selection.replaced);
      setSelection(undefined);
    } else {
      setCookSettings(getReheatPresetSettings({ cookSettings: chosen, preset, hasProbe }));
      setSelection({ preset, replaced: chosen });
    }
  }
  /** Applies the user's change and deselects the preset. The preset's other values are kept. */
  const changeSettings = useStableCallback((change: CookSettingsChange) => {
    updateCookSettings(change);
    setSelection(undefined);
  });

  const [first] = cookSettings.cooking_methods;
  const presets = first && cookingFunctions[first.cooking_method].presets;
  return { cookSettings, presets, selectedPreset, pressPreset, changeSettings, updateCookSettings };
}
