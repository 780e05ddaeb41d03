import Svg, { Path } from 'react-native-svg';
import type { Drawing } from '@/assets/icons/drawing';

const stroke = { fill: 'none', strokeWidth: 16, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

interface VectorDrawingProps {
  drawing: Drawing;
  size: number;
  color: string;
  /** The colour of the page behind it, for its inner parts. */
  innerColor: string;
}

/** Draws an icon's data. It is silent to screen readers: the control around it says its name. */
export function VectorDrawing({ drawing, size, color, innerColor }: VectorDrawingProps) {
  const { fill, line, innerLine } = drawing;
  return (
    <Svg width={size} height={size} viewBox="0 0 256 256" aria-hidden={true}>
      {fill && <Path d={fill} fill={color} fillRule="evenodd" />}
      {line && <Path d={line} stroke={color} {...stroke} />}
      {innerLine && <Path d={innerLine} stroke={innerColor} {...stroke} />}
    </Svg>
  );
}
