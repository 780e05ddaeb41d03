import { useEffect } from 'react';
import { DoorStatus, LEDState, RackPosition } from '@/base/catalogue/ovenCodes';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceOvenIoDoorStatusSelector } from '@/state/device/selectors';

const racks = [RackPosition.Top, RackPosition.Middle, RackPosition.Bottom] as const;

/** While the oven's door is open, the lights of the racks that the food belongs on blink. */
export function useToafRackLED(deviceId: string, rackPositions: readonly string[]): void {
  const { setDeviceOvenIO } = useSliceActions('Device');
  const isWatched = useAppSelector(
    (state) =>
      isReachableSelector(state, { deviceId }) &&
      deviceOvenIoDoorStatusSelector(state, { deviceId }) === DoorStatus.OPEN,
  );
  // A text, because lists are often made anew with the same racks.
  const blinking = racks.filter((rack) => rackPositions.includes(rack)).join();
  useEffect(() => {
    if (!isWatched) return;
    const wanted = blinking.split(',');
    const lights = racks.map((rack) => [
      rack,
      { led: wanted.includes(rack) ? LEDState.Blink : LEDState.Off },
    ]);
    setDeviceOvenIO({ deviceId, data: { racks: Object.fromEntries(lights) } });
  }, [setDeviceOvenIO, deviceId, isWatched, blinking]);
}
