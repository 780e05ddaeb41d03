import { useEffect } from 'react';
import { DoorStatus, LEDState, RackPosition } from '@/base/catalogue/ovenCodes';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceOvenIoDoorStatusSelector } from '@/state/device/selectors';

const racks = [RackPosition.Top, RackPosition.Middle, RackPosition.Bottom] as const;

/** While the oven's door is open, blinks the lights of the racks that the user should use. */
export function useToafRackLED(deviceId: string, rackPositions: readonly string[]): void {
  const { setDeviceOvenIO } = useSliceActions('Device');
  const isWatched = useAppSelector(
    (state) =>
      isReachableSelector(state, { deviceId }) &&
      deviceOvenIoDoorStatusSelector(state, { deviceId }) === DoorStatus.OPEN,
  );
  // Join the racks into a string, so that the effect doesn't run again for a new array with the same racks.
  const blinking = racks.filter((rack) => rackPositions.includes(rack)).join();
  useEffect(() => {
    if (!isWatched) return;
    const blinkingRacks = blinking.split(',');
    const lights = racks.map((rack) => [
      rack,
      { led: blinkingRacks.includes(rack) ? LEDState.Blink : LEDState.Off },
    ]);
    setDeviceOvenIO({ deviceId, data: { racks: Object.fromEntries(lights) } });
  }, [setDeviceOvenIO, deviceId, isWatched, blinking]);
}
