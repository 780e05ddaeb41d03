import type { OnSettingsChange, OvenCookSettings } from '../types';
import { type DualCookDisplayProps, DualCookSettings } from './DualCookSettings';
import { type SingleCookDisplayProps, SingleCookSettings } from './SingleCookSettings';
import { useSettingChanges } from './useSettingChanges';

interface Props {
  cookSettings: OvenCookSettings;
  /** Whether a probe's temperature ends the cook. */
  hasProbe: boolean;
  /** Whether the cook is already running. The oven then receives only changes that the user has made. */
  isRunning?: boolean;
  /** Remaining seconds of the running cooking function. */
  activeCookingTime?: number;
  onSettingsChange: OnSettingsChange;
  singleCookProps?: SingleCookDisplayProps;
  dualCookProps?: DualCookDisplayProps;
}

/** Shows the settings of an oven's cook. The parent component keeps the state and receives the user's changes. */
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
