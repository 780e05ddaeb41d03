import { useMemo, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import type { GraphPoint, GraphRange, GraphSeries } from '@/cooking/thermometer/graphs/records';
import { createGraphPath, createGraphPathWithGradient, type GraphPath } from './graphPath';
import { getGraphPathRange, getPointsInRange, getXInRange } from './samples';

/** A series as it is drawn. */
export interface PlotLine extends GraphSeries {
  pointsInRange: readonly GraphPoint[];
  /** Absent while there is nothing to draw. */
  path?: GraphPath;
  gradientPath?: string;
}

/** Where everything in a graph lies. Lengths are pixels from the top left of the canvas. */
export interface Plot {
  width: number;
  height: number;
  horizontalPadding: number;
  verticalPadding: number;
  /** Between the paddings at the sides. */
  drawingWidth: number;
  pathRange: GraphRange;
  lines: readonly PlotLine[];
  /** The live end of the first line, which tells the graph's time. */
  endX: number;
}

const NOTHING: readonly GraphPoint[] = [];

/** Measures the view that holds a graph. A gutter at its right is left to what stands beside the plot. */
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
  /** Room at the right that doesn't belong to the plot. */
  gutter?: number;
}

/** Lays out a graph. There is no plot until the view is measured, to which `onLayout` belongs. */
export function usePlot({ graphPoints, range, horizontalPadding, verticalPadding, gutter = 0 }: Options) {
  const { width, height, drawingWidth, isReady, onLayout } = useGraphDimensions(horizontalPadding, gutter);
  const { x, y } = range;

  // biome-ignore lint/correctness/useExhaustiveDependencies: the bounds count, not the record that holds them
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
      const drawn = series.hasGradient
        ? createGraphPathWithGradient(input)
        : { path: createGraphPath(input) };
      return { ...series, pointsInRange, ...drawn };
    });
    const endTime = lines[0]?.pointsInRange.at(-1)?.time;
    const lineWidth = endTime === undefined ? drawingWidth : getXInRange(drawingWidth, endTime, pathRange.x);
    const endX = horizontalPadding + lineWidth;
    return { width, height, horizontalPadding, verticalPadding, drawingWidth, pathRange, lines, endX };
  }, [isReady, graphPoints, pathRange, width, height, drawingWidth, horizontalPadding, verticalPadding]);
  return { plot, onLayout };
}
