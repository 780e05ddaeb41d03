import { StyleSheet } from 'react-native';
import Svg, { Path } from 'react-native-svg';

export interface Stroke {
  id: string;
  /** SVG path commands. */
  commands: string;
  color: string;
  /** Thickness of the line. Without it the shape is filled. */
  thickness?: number;
  /** Lengths of a dash and of a gap. */
  dashes?: readonly [number, number];
  opacity?: number;
}

/** Draws lines and areas over the whole parent view. */
export function Strokes({ strokes }: { strokes: readonly Stroke[] }) {
  return (
    <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
      {strokes.map(({ id, commands, color, thickness, dashes, opacity }) => (
        <Path
          key={id}
          d={commands}
          opacity={opacity}
          {...(thickness === undefined
            ? { fill: color }
            : {
                fill: 'none',
                stroke: color,
                strokeWidth: thickness,
                strokeDasharray: dashes && [...dashes],
                strokeLinecap: dashes ? 'butt' : 'round',
                strokeLinejoin: 'round',
              })}
        />
      ))}
    </Svg>
  );
}
