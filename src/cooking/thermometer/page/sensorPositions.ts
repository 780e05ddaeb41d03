/*
 * Places each temperature sensor on the probe picture, with one set of horizontal offsets per
 * picture layout. The tips are measured from the left edge and the ambient sensor from the right.
 */
import type { DimensionValue } from 'react-native';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

/**
 * Both sides are optional, so an entry names just the edge that it is measured from, for example
 * `left: '11%'` without `right`.
 */
type Position = Readonly<Partial<Record<'left' | 'right', DimensionValue>>>;
export type PositionSet = 'phone' | 'compact' | 'tablet';

/** Positions of the sensors on the pictures of the probes. */
export const SENSOR_POSITIONS: Readonly<Record<PositionSet, Readonly<Partial<Record<GraphKey, Position>>>>> =
  {
    phone: {
      [GraphKey.TIP1]: { left: '11%' },
      [GraphKey.TIP2]: { left: '29%' },
      [GraphKey.TIP3]: { left: '47%' },
      [GraphKey.TIP4]: { left: '64%' },
      [GraphKey.AMBIENT]: { right: '4%' },
    },
    compact: {
      [GraphKey.TIP1]: { left: '7%' },
      [GraphKey.TIP2]: { left: '27%' },
      [GraphKey.TIP3]: { left: '47%' },
      [GraphKey.TIP4]: { left: '65%' },
      [GraphKey.AMBIENT]: { right: '4%' },
    },
    tablet: {
      [GraphKey.TIP1]: { left: '2%' },
      [GraphKey.TIP2]: { left: '18%' },
      [GraphKey.TIP3]: { left: '33%' },
      [GraphKey.TIP4]: { left: '47%' },
      [GraphKey.AMBIENT]: { right: '20%' },
    },
  };
