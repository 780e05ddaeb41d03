import { type ComponentRef, useCallback, useRef, useState } from 'react';
import type { View } from 'react-native';
import { appFrame } from '@/platform/appFrame';

/** A view's size and its place on the screen. */
export interface Measurements {
  w: number;
  h: number;
  px: number;
  py: number;
}

/**
 * Measures the view that holds `ref` each time `measure` is called. Give that view `collapsable={false}`: a phone
 * folds plain containers into their parents, and then there is nothing to measure.
 */
export function useMeasure() {
  const ref = useRef<ComponentRef<typeof View>>(null);
  const [measurements, setMeasurements] = useState<Measurements>();
  const measure = useCallback(() => {
    ref.current?.measure((_x, _y, w, h, px, py) =>
      setMeasurements({ w, h, px: px - appFrame.getLeft(), py }),
    );
  }, []);
  return { ref, measure, measurements };
}
