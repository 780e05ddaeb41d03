import { View } from 'react-native';
import { Strokes } from '@/cooking/thermometer/graphs/plot/Strokes';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  size: number;
  thickness: number;
  color: ColorName;
  /** Filled part of the ring, from 0 to 1. */
  share: number;
  /** Colour of the unfilled part of the ring. If undefined, that part isn't shown. */
  trackColor?: ColorName;
  isClockwise?: boolean;
}

/** Largest part of the ring that is drawn. An arc whose ends meet would be invisible. */
const MAX_SHARE = 0.9999;

function createRing({ size, thickness, share, isClockwise }: Omit<Props, 'color'>): string {
  const middle = size / 2;
  const radius = (size - thickness) / 2;
  const angle = Math.min(share, MAX_SHARE) * 2 * Math.PI * (isClockwise ? 1 : -1);
  const end = `${middle + radius * Math.sin(angle)} ${middle - radius * Math.cos(angle)}`;
  const flags = `${share > 0.5 ? 1 : 0} ${isClockwise ? 1 : 0}`;
  return `M ${middle} ${middle - radius} A ${radius} ${radius} 0 ${flags} ${end}`;
}

/** Ring that fills up from the top, centred in its parent. */
export function Ring({ color, trackColor, ...ring }: Props) {
  const { colors } = useTheme();
  const { thickness } = ring;
  const share = Math.min(Math.max(ring.share || 0, 0), 1);
  const draw = (id: string, part: number, name: ColorName) => ({
    id,
    commands: createRing({ ...ring, share: part }),
    color: colors[name],
    thickness,
  });
  return (
    <View style={{ position: 'absolute', width: ring.size, height: ring.size }}>
      <Strokes
        strokes={[
          ...(trackColor ? [draw('track', 1, trackColor)] : []),
          ...(share > 0 ? [draw('fill', share, color)] : []),
        ]}
      />
    </View>
  );
}
