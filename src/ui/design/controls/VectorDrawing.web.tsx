import type { VectorDrawing as OnPhones } from './VectorDrawing';

const stroke = { fill: 'none', strokeWidth: 16, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

/** The version for browsers. They render SVG themselves, so the drawing library isn't needed. */
export const VectorDrawing: typeof OnPhones = ({ drawing, size, color, innerColor }) => {
  const { fill, line, innerLine } = drawing;
  return (
    <svg width={size} height={size} viewBox="0 0 256 256" aria-hidden="true" style={{ flexShrink: 0 }}>
      {fill && <path d={fill} fill={color} fillRule="evenodd" />}
      {line && <path d={line} stroke={color} {...stroke} />}
      {innerLine && <path d={innerLine} stroke={innerColor} {...stroke} />}
    </svg>
  );
};
