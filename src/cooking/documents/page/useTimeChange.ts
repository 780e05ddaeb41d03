import { useState } from 'react';
import { useRepeat } from '@/cooking/guided/toolbar/useRepeat';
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

/** The buttons that change the time of the recipe's appliance or, while it has none, of the step's timer. */
export function useTimeChange(device: ReturnType<typeof useDeviceCookingTime>, timer: TimerView) {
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
    // There is no more to take, or the cook has ended under the finger.
    if (!hasDeviceTime || (direction < 0 && left <= 0)) return;
    impactLight();
    appliance.adjust(direction * STEP_SEC);
  }
  const repeat = useRepeat(change);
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
    /** Seconds, with what the appliance hasn't answered yet. */
    left,
    /** Whether a finger lies on one of them; another one with each press. */
    use,
    less: { disabled: hasDeviceTime ? isDeviceFinished : timer.remainingSeconds <= 0, ...getPress(-1) },
    more: getPress(1),
  };
}
