import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import {
  type DeviceScreenInfo,
  getDesignDimensions,
  getDeviceScreenInfo,
  type ScaledDimensions,
} from '@/ui/design/tokens/screenClass';

/** The class of the current window: the same record until the window changes its size. */
export function useDeviceInfo(): DeviceScreenInfo {
  const { height, width } = useWindowDimensions();
  return useMemo(() => getDeviceScreenInfo(height, width), [height, width]);
}

/** The scaling of the root view's frame, which a split screen or a system bar may make smaller than the window. */
export function useDimensions(): ScaledDimensions {
  const { height, width } = useSafeAreaFrame();
  return useMemo(() => getDesignDimensions(width, height), [height, width]);
}
