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
import { useStable } from '@/ui/shared/useStable';

interface Options {
  deviceId: string;
  /** Of the first function, until it is changed. */
  cookingMethod: CookingMethod;
  /** Of a cook that is set up again. */
  given?: ChosenCookSettings;
}

/** The settings of a cook that is set up by hand: what the person has chosen here, then what they chose the last time. */
export function useManualSettings({ deviceId, cookingMethod, given }: Options) {
  const {
    cookSettings: chosen,
    setCookSettings,
    updateCookSettings,
  } = useToafCookSettings(given ?? { cooking_methods: [{ cooking_method: cookingMethod }] });
  const previousCookingSettings = useAppSelector((state) => cookingSettingsSelector(state, { deviceId }));
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const cookSettings = useMemo(
    () => getCookSettings({ cookSettings: chosen, previousCookingSettings, tempUnit }),
    [chosen, previousCookingSettings, tempUnit],
  );

  /** With the settings that it has replaced. */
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
  /** The preset's other values stay, but it is a cook of the person's own now. */
  const changeSettings = useStable((change: CookSettingsChange) => {
    updateCookSettings(change);
    setSelection(undefined);
  });

  const [first] = cookSettings.cooking_methods;
  const presets = first && cookingFunctions[first.cooking_method].presets;
  return { cookSettings, presets, selectedPreset, pressPreset, changeSettings, updateCookSettings };
}
