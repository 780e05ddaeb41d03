import { StyleSheet } from 'react-native';
import Svg, { Path } from 'react-native-svg';

export interface Stroke {
  id: string;
  /** Drawing commands. */
  commands: string;
  color: string;
  /** Of the line; without it the shape is filled. */
  thickness?: number;
  /** The lengths of the dashes and of the gaps between them. */
  dashes?: readonly [number, number];
  opacity?: number;
}

/** Lines and areas over the whole of the view that holds them. */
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
