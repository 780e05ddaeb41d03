import { useEffect, useEffectEvent, useState } from 'react';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { displayActiveTimerStepNumberSelector } from '@/state/globalTimer/selectors';
import { pauseDeviceStateSelector, resumeDeviceStateSelector } from '@/state/guidedCooking/selectors';
import ToolbarSwitch from './ToolbarSwitch';
import { useCookerLook } from './useCookerLook';
import { useTool } from './useTool';

/** Switches the pan's heat off and on. Once the cooker has taken it, the step's timer stands still or goes on, too. */
export function SwitchCard() {
  const { recipeId, index, log } = useTool();
  const speak = useSpokenNames();
  const label = speak('heat');
  const { handleStepActions, pauseDevice, resumeDevice, toggleOptionalTimer } =
    useSliceActions('GuidedCooking');
  const { deviceId, operatingState, hasSwitch, coldPan, icon, color, backgroundColor } =
    useCookerLook(recipeId);
  const stepNumber = useAppSelector((state) =>
    displayActiveTimerStepNumberSelector(state, { recipeId, index: 0 }),
  );

  /** What was asked of the cooker, until it has answered. */
  const [wanted, setWanted] = useState<boolean>();
  const selectAnswer = wanted ? resumeDeviceStateSelector : pauseDeviceStateSelector;
  const answer = useAppSelector((state) => selectAnswer(state, { deviceId }));
  const hear = useEffectEvent(() => {
    setWanted(undefined);
    if (!answer?.error) toggleOptionalTimer({ recipeId, index: stepNumber - 1, forceResume: wanted });
  });
  const isPending = wanted !== undefined;
  const isAnswered = isPending && !answer?.loading;
  useEffect(() => {
    if (isAnswered) hear();
  }, [isAnswered]);

  if (!hasSwitch) return null;
  function press(isOn: boolean) {
    log(isOn ? 'gc.tool_bar.switch_toggled_on' : 'gc.tool_bar.switch_toggled_off');
    if (coldPan !== undefined) {
      handleStepActions({ recipeId, index: coldPan, bypassStepSnapping: coldPan !== index });
      return;
    }
    if (isOn) resumeDevice({ deviceId });
    else pauseDevice({ deviceId });
    setWanted(isOn);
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
