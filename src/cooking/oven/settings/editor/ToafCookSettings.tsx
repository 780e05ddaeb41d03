import type { OnSettingsChange, OvenCookSettings } from '../types';
import { type DualCookLook, DualCookSettings } from './DualCookSettings';
import { type SingleCookLook, SingleCookSettings } from './SingleCookSettings';
import { useSettingChanges } from './useSettingChanges';

interface Props {
  cookSettings: OvenCookSettings;
  /** A probe ends the cook by its temperature. */
  hasProbe: boolean;
  /** The settings are those of a cook in the oven, which is told nothing that nobody has pressed. */
  isRunning?: boolean;
  /** Seconds; of the function that runs. */
  activeCookingTime?: number;
  onSettingsChange: OnSettingsChange;
  singleCookProps?: SingleCookLook;
  dualCookProps?: DualCookLook;
}

/** Shows the settings of an oven's cook and tells its owner what a person wants to change. It keeps none itself. */
export function ToafCookSettings({
  cookSettings,
  hasProbe,
  isRunning = false,
  activeCookingTime,
  onSettingsChange,
  singleCookProps,
  dualCookProps,
}: Props) {
  const { setFanSpeed, toggleAutoStart, ...shared } = useSettingChanges({
    cookSettings,
    hasProbe,
    isRunning,
    activeCookingTime,
    activeCookIndex: dualCookProps?.activeCookIndex ?? 0,
    onSettingsChange,
  });
  const props = { cookSettings, hasProbe, activeCookingTime, ...shared };
  if (cookSettings.cooking_methods.length > 1) {
    return <DualCookSettings {...props} toggleAutoStart={toggleAutoStart} {...dualCookProps} />;
  }
  return <SingleCookSettings {...props} setFanSpeed={setFanSpeed} {...singleCookProps} />;
}
