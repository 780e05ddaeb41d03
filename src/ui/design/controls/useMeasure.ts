import { type ComponentRef, useCallback, useRef, useState } from 'react';
import type { View } from 'react-native';
import { appFrame } from '@/platform/appFrame';

/** Size of a view (`w`, `h`) and its position on the screen (`px`, `py`). */
export interface Measurements {
  w: number;
  h: number;
  px: number;
  py: number;
}

/**
 * Measures the view with `ref` on each call of `measure`. Set `collapsable={false}` on that view: phones merge plain
 * containers into their parents, and then can't measure them.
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
