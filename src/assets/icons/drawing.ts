/**
 * A picture on a grid of 256 by 256. `fill` holds areas and `line` holds strokes; both take the icon's colour. What is
 * `inner` is drawn over them in the colour of the page.
 */
export interface Drawing {
  fill?: string;
  line?: string;
  innerLine?: string;
}
