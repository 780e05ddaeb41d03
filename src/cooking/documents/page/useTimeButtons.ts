import { useState } from 'react';
import { useHoldToRepeat } from '@/cooking/guided/toolbar/useHoldToRepeat';
import { useTimeAdjustment } from '@/cooking/oven/useTimeAdjustment';
import { impactLight } from '@/platform/haptics';
import { useAppSelector } from '@/state/access/hooks';
import { selectSession } from '@/state/guidedCookingV2/selectors';
import type { TimerView } from '../session/stepTimers';
import { linkedDeviceIdSelector } from '../status/linkedAppliance';
import type { useDeviceCookingTime } from '../status/useDeviceCookingTime';

const STEP_SEC = 30;
const COLLECT_MS = 1000;

type Direction = 1 | -1;

/**
 * Returns handlers for the buttons that change the time of the recipe's appliance. If the appliance has no cooking
 * time, the buttons change the timer of a step.
 */
export function useTimeButtons(device: ReturnType<typeof useDeviceCookingTime>, timer: TimerView) {
  const { hasDeviceTime, isDeviceFinished, reading, remainingTime } = device;
  const appliance = useTimeAdjustment({
    deviceId: useAppSelector(linkedDeviceIdSelector),
    processId: useAppSelector((state) => selectSession(state)?.id ?? ''),
    reading,
    isDone: isDeviceFinished,
    isCooker: device.isSmartCooker,
    collectMs: COLLECT_MS,
  });
  const left = remainingTime + appliance.remainingTime - reading.remainingTime;
  const [use, setUse] = useState({ isHeld: false });

  function change(direction: Direction) {
    // Do nothing if no time is left to remove, or if the cook has ended while the button was held.
    if (!hasDeviceTime || (direction < 0 && left <= 0)) return;
    impactLight();
    appliance.adjust(direction * STEP_SEC);
  }
  const repeat = useHoldToRepeat(change);
  function release() {
    setUse((last) => (last.isHeld ? { isHeld: false } : last));
    if (repeat.stop()) appliance.send();
  }
  function changeTimer(direction: Direction) {
    impactLight();
    timer.adjustTimer(direction * STEP_SEC);
  }
  const getPress = (direction: Direction) => ({
    onPressOut: release,
    ...(hasDeviceTime
      ? {
          onPress: () => change(direction),
          onPressIn: () => setUse({ isHeld: true }),
          onLongPress: () => repeat.start(direction),
        }
      : { onPress: () => changeTimer(direction) }),
  });
  return {
    /** Remaining time in seconds, including changes that the appliance hasn't confirmed yet. */
    left,
    /**
     * Whether one of the buttons is being held. Each press creates a new object, so that the controls stay open for a
     * while after it.
     */
    use,
    less: { disabled: hasDeviceTime ? isDeviceFinished : timer.remainingSeconds <= 0, ...getPress(-1) },
    more: getPress(1),
  };
}
