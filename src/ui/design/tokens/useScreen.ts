import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import {
  type DeviceScreenInfo,
  getDeviceScreenInfo,
  getScaledDimensions,
  type ScaledDimensions,
} from '@/ui/design/tokens/screenClass';

/** Returns the size class of the current window. The object stays the same until the size changes. */
export function useDeviceInfo(): DeviceScreenInfo {
  const { height, width } = useWindowDimensions();
  return useMemo(() => getDeviceScreenInfo(height, width), [height, width]);
}

/**
 * Returns the scaling for the area of the root view. A split screen or a system bar can make this area smaller than the
 * window.
 */
export function useDimensions(): ScaledDimensions {
  const { height, width } = useSafeAreaFrame();
  return useMemo(() => getScaledDimensions(width, height), [height, width]);
}
