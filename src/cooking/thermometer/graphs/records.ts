import type { RefObject } from 'react';
import type { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import type { ColorName } from '@/ui/design/tokens/colors';

/** A sample of a series. If it has no value, the line has a gap there. */
export interface GraphPoint {
  /** Seconds since the cook began. */
  time?: number;
  /** In °F. */
  value?: number;
}

export interface Bounds {
  min: number;
  max: number;
}

/** Visible range of a graph: seconds on the x axis, °F on the y axis. */
export interface GraphRange {
  x: Bounds;
  y: Bounds;
}

/** A line of a graph. Samples of different lines belong together if they have the same index. */
export interface GraphSeries {
  /** Time is the axis, not a series. */
  key: Exclude<GraphKey, typeof GraphKey.TIME>;
  color: ColorName;
  points: readonly GraphPoint[];
  /** Whether the area below the line is shaded. */
  hasGradient?: boolean;
  /** Whether a dot on the line follows the finger. */
  hasSelectionDot?: boolean;
  /** Whether the current end of the line is marked. */
  hasIndicator?: boolean;
  lineThickness?: number;
}

/**
 * Implemented by the view that shows the temperatures beside a graph. While a finger moves, the graph passes finished
 * texts to it, so that neither the graph nor the page renders again.
 */
export interface GraphTextHandle {
  timeTextOnChange?: (text: string) => void;
  internalTextOnChange?: (text: string) => void;
  ambientTextOnChange?: (text: string) => void;
  icTextOnChange?: (text: string) => void;
  tip1TextOnChange?: (text: string) => void;
  tip2TextOnChange?: (text: string) => void;
  tip3TextOnChange?: (text: string) => void;
  tip4TextOnChange?: (text: string) => void;
  /** Shows the live temperatures again. */
  resetToDefault?: () => void;
}

export type GraphTextRef = RefObject<GraphTextHandle | null>;
