import Svg, { Path } from 'react-native-svg';
import type { Drawing } from '@/assets/icons/drawing';

const stroke = { fill: 'none', strokeWidth: 16, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

interface VectorDrawingProps {
  drawing: Drawing;
  size: number;
  color: string;
  /** Colour of the icon's inner lines, which is that of the background. */
  innerColor: string;
}

/** Renders the path data of an icon. Screen readers skip the icon, because the control around it has a name. */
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
