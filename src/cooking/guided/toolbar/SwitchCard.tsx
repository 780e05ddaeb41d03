/*
 * Heat switch for the toolbar. A press sends a pause or resume command for the device and
 * remembers the requested position. The component then watches the request state of that command,
 * and once it is no longer loading, an effect clears the requested position and, if there was no
 * error, toggles the timer. If the cooker look supplies a `coldPan` step, a press runs that step's
 * actions instead and waits for nothing.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { displayActiveTimerStepNumberSelector } from '@/state/globalTimer/selectors';
import { pauseDeviceStateSelector, resumeDeviceStateSelector } from '@/state/guidedCooking/selectors';
import ToolbarSwitch from './ToolbarSwitch';
import { useCookerLook } from './useCookerLook';
import { useToolbarCard } from './useToolbarCard';

/**
 * Switches the pan's heat off and on. The step's timer pauses and resumes with the heat, once the cooker has confirmed
 * the switch.
 */
export function SwitchCard() {
  const { recipeId, index, log } = useToolbarCard();
  const getAccessibleName = useAccessibilityNames();
  const label = getAccessibleName('heat');
  const { handleStepActions, pauseDevice, resumeDevice, toggleOptionalTimer } =
    useSliceActions('GuidedCooking');
  const { deviceId, operatingState, hasSwitch, coldPan, icon, color, backgroundColor } =
    useCookerLook(recipeId);
  // Looked up with index 0, not with the card's own step. The number counts from 1, so the timer
  // action below subtracts 1.
  const stepNumber = useAppSelector((state) =>
    displayActiveTimerStepNumberSelector(state, { recipeId, index: 0 }),
  );

  /** The position to which the user has moved the switch: true for on. Undefined once the cooker has responded. */
  const [requestedValue, setRequestedValue] = useState<boolean>();
  // Pausing and resuming have separate request states. With nothing requested, the one for pausing
  // is selected, but `isPending` keeps it from having any effect.
  const selectResponse = requestedValue ? resumeDeviceStateSelector : pauseDeviceStateSelector;
  const response = useAppSelector((state) => selectResponse(state, { deviceId }));
  // As an effect event, this sees the latest response and step number without making the effect
  // run again when they change.
  const handleResponse = useEffectEvent(() => {
    // Also cleared after an error, so that the switch doesn't stay pending. `requestedValue` below
    // still holds this render's value: after switching on, `forceResume` is true.
    setRequestedValue(undefined);
    if (!response?.error)
      toggleOptionalTimer({ recipeId, index: stepNumber - 1, forceResume: requestedValue });
  });
  const isPending = requestedValue !== undefined;
  // A response that is absent counts as finished, too. The command therefore has to be marked as
  // loading by the time the requested value is rendered.
  const hasResponse = isPending && !response?.loading;
  useEffect(() => {
    if (hasResponse) handleResponse();
  }, [hasResponse]);

  if (!hasSwitch) return null;
  function press(isOn: boolean) {
    log(isOn ? 'gc.tool_bar.switch_toggled_on' : 'gc.tool_bar.switch_toggled_off');
    // Returns before a request is recorded, so the switch doesn't become pending and the timer
    // isn't toggled from here. Step snapping is bypassed only if the step differs from this
    // card's.
    if (coldPan !== undefined) {
      handleStepActions({ recipeId, index: coldPan, bypassStepSnapping: coldPan !== index });
      return;
    }
    if (isOn) resumeDevice({ deviceId });
    else pauseDevice({ deviceId });
    setRequestedValue(isOn);
  }
  return (
    <ToolbarSwitch
      accessibilityLabel={label}
      value={operatingState !== OPERATING_STATE.STOP}
      isPending={isPending}
      icon={icon}
      color={color}
      trackColor={backgroundColor}
      onPress={press}
    />
  );
}
