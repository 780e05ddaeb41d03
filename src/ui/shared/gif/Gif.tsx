import { memo } from 'react';
import { View } from 'react-native';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';
import gifs, { type GifName } from './gifs';

const sizes = {
  xXLarge: [358, 358],
  xLarge: [375, 221],
  large: [240, 240],
  medium: [240, 120],
  small: [120, 120],
} as const;

export interface GifProps {
  /**
   * Name of the animation. Some names come from the service without a check. For an unknown name, the frame stays
   * empty.
   */
  name: GifName;
  size?: keyof typeof sizes;
  /** Keeps the size in points. By default, the size grows with the screen. */
  isStaticSize?: boolean;
  testID?: string;
}

/** An animation that shows how to do something, or that something is in progress. */
export const Gif = memo(function Gif({ name, size = 'large', isStaticSize = false, testID }: GifProps) {
  const { w } = getCardScreenSize(useTheme());
  const scale = isStaticSize ? (length: number) => length : w;
  const [width, height] = sizes[size] ?? sizes.large;
  return (
    <View testID={testID} style={{ alignItems: 'center', justifyContent: 'center' }}>
      <Animation
        name={Object.hasOwn(gifs, name) ? gifs[name] : undefined}
        style={{ width: scale(width), height: scale(height) }}
      />
    </View>
  );
});
