import type { RefObject } from 'react';
import type { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import type { ColorName } from '@/ui/design/tokens/colors';

/** One sample of a series. Without a value the line has a gap there. */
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

/** What a graph shows: seconds from left to right, °F from bottom to top. */
export interface GraphRange {
  x: Bounds;
  y: Bounds;
}

/** One line of a graph. The samples of all lines belong together by their place in the list. */
export interface GraphSeries {
  /** Time is what they run along. */
  key: Exclude<GraphKey, typeof GraphKey.TIME>;
  color: ColorName;
  points: readonly GraphPoint[];
  /** Shades the area below the line. */
  hasGradient?: boolean;
  /** Shows where the line stands under the finger. */
  hasSelectionDot?: boolean;
  /** Marks the line's live end. */
  hasIndicator?: boolean;
  lineThickness?: number;
}

/**
 * What shows the temperatures beside a graph offers this to the graph, which tells it finished texts while a finger
 * moves. So neither the graph nor the page is drawn again.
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
