import { useMemo, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import type { GraphPoint, GraphRange, GraphSeries } from '@/cooking/thermometer/graphs/records';
import { createGraphPath, createGraphPathWithGradient, type GraphPath } from './graphPath';
import { getGraphPathRange, getPointsInRange, getXInRange } from './samples';

/** A series with its drawn line. */
export interface PlotLine extends GraphSeries {
  pointsInRange: readonly GraphPoint[];
  /** Undefined if there is nothing to draw. */
  path?: GraphPath;
  gradientPath?: string;
}

/** Layout of a graph, in pixels from the top left corner of the canvas. */
export interface Plot {
  width: number;
  height: number;
  horizontalPadding: number;
  verticalPadding: number;
  /** Width between the left and right paddings. */
  drawingWidth: number;
  pathRange: GraphRange;
  lines: readonly PlotLine[];
  /** Horizontal position at which the first line ends. That line defines the graph's times. */
  endX: number;
}

const NOTHING: readonly GraphPoint[] = [];

/** Measures the view of a graph. `gutter` is the room at the right for content beside the plot. */
export function useGraphDimensions(horizontalPadding: number, gutter: number) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    setSize((last) => (last.width === layout.width && last.height === layout.height ? last : layout));
  const { height } = size;
  const width = size.width - gutter;
  const drawingWidth = Math.max(0, width - 2 * horizontalPadding);
  return { width, height, drawingWidth, isReady: drawingWidth > 0 && height > 0, onLayout };
}

interface Options {
  graphPoints: readonly GraphSeries[];
  range: GraphRange;
  horizontalPadding: number;
  verticalPadding: number;
  /** Room at the right that isn't part of the plot. */
  gutter?: number;
}

/** Calculates a graph's layout. `plot` is undefined until `onLayout` has received the view's size. */
export function usePlot({ graphPoints, range, horizontalPadding, verticalPadding, gutter = 0 }: Options) {
  const { width, height, drawingWidth, isReady, onLayout } = useGraphDimensions(horizontalPadding, gutter);
  const { x, y } = range;

  // biome-ignore lint/correctness/useExhaustiveDependencies: depends on the bounds, not on the object that contains them
  const pathRange = useMemo(
    () => getGraphPathRange(graphPoints[0]?.points ?? NOTHING, range),
    [graphPoints, x.min, x.max, y.min, y.max],
  );
  const plot = useMemo((): Plot | undefined => {
    if (!isReady) return undefined;
    const canvas = { horizontalPadding, verticalPadding, canvasWidth: width, canvasHeight: height };
    const lines = graphPoints.map((series) => {
      const pointsInRange = getPointsInRange(series.points, pathRange);
      const input = { pointsInRange, range: pathRange, ...canvas };
      const graphPath = series.hasGradient
        ? createGraphPathWithGradient(input)
        : { path: createGraphPath(input) };
      return { ...series, pointsInRange, ...graphPath };
    });
    const endTime = lines[0]?.pointsInRange.at(-1)?.time;
    const lineWidth = endTime === undefined ? drawingWidth : getXInRange(drawingWidth, endTime, pathRange.x);
    const endX = horizontalPadding + lineWidth;
    return { width, height, horizontalPadding, verticalPadding, drawingWidth, pathRange, lines, endX };
  }, [isReady, graphPoints, pathRange, width, height, drawingWidth, horizontalPadding, verticalPadding]);
  return { plot, onLayout };
}
