import { memo } from 'react';
import { View } from 'react-native';
import type { Drawing } from '@/assets/icons/drawing';
import { IconList, type IconName } from '@/assets/icons/iconList';
import { VectorDrawing } from '@/ui/design/controls/VectorDrawing';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';

export type { IconName };

export interface IconProps {
  name: IconName;
  size?: number;
  color?: ColorName;
  /** Takes the colour from this theme whatever the current one is. */
  themeOverride?: ThemeType;
}

const drawingOf = (name: string): Drawing | undefined =>
  Object.hasOwn(IconList, name) ? IconList[name as IconName] : undefined;

/** Whether parts of the icon take the colour of the page behind it. */
export const isMultiColorIcon = (name: string): boolean => drawingOf(name)?.innerLine !== undefined;

/** A vector icon in a colour of the theme. */
export const Icon = memo(function Icon({
  name,
  size = 24,
  color = 'surfaceSecondary',
  themeOverride,
}: IconProps) {
  const { colors, colorsOverride } = useTheme();
  const drawing = drawingOf(name);
  if (!drawing) return <View style={{ width: size, height: size }} />;

  return (
    <VectorDrawing
      drawing={drawing}
      size={size}
      color={colorsOverride(color, themeOverride)}
      innerColor={colors.surfacePrimaryBackground}
    />
  );
});
