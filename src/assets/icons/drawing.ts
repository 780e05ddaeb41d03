/**
 * An icon as SVG path data on a grid of 256 × 256. `fill` has areas, `line` has strokes; both have the icon's colour.
 * `innerLine` is drawn on top, in the background colour.
 */
export interface Drawing {
  fill?: string;
  line?: string;
  innerLine?: string;
}
