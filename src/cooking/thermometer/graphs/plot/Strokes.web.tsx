/*
 * Draws the strokes as plain SVG elements, filled when they have no thickness and outlined
 * otherwise. The type comes from the phone component, so both must accept the same props.
 */
import type { Strokes as OnPhones } from './Strokes';

/**
 * Lets the pointer reach the views below the drawing.
 */
const WHOLE_VIEW = { position: 'absolute', inset: 0, pointerEvents: 'none' } as const;

/** Browsers render SVG themselves. */
export const Strokes: typeof OnPhones = ({ strokes }) => (
  <svg width="100%" height="100%" aria-hidden="true" style={WHOLE_VIEW}>
    {strokes.map(({ id, commands, color, thickness, dashes, opacity }) => (
      <path
        key={id}
        d={commands}
        opacity={opacity}
        {...(thickness === undefined
          ? { fill: color }
          : {
              fill: 'none',
              stroke: color,
              strokeWidth: thickness,
              strokeDasharray: dashes?.join(' '),
              strokeLinecap: dashes ? 'butt' : 'round',
              strokeLinejoin: 'round',
            })}
      />
    ))}
  </svg>
);
