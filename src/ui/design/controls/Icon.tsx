/*
 * Looks up a drawing by name and renders it as a square vector picture in a colour of the theme.
 * The component and `isMultiColorIcon` share one lookup, which tolerates unknown names.
 */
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
  /** Theme from which the icon's colour is taken. By default the current one. */
  themeOverride?: ThemeType;
}

/**
 * Checks for an own property, because a name such as `toString` would otherwise find an inherited
 * member of the object instead of a drawing.
 */
const drawingOf = (name: string): Drawing | undefined =>
  Object.hasOwn(IconList, name) ? IconList[name as IconName] : undefined;

/** Whether some lines of the icon have the colour of the background. */
export const isMultiColorIcon = (name: string): boolean => drawingOf(name)?.innerLine !== undefined;

export const Icon = memo(function Icon({
  name,
  size = 24,
  color = 'surfaceSecondary',
  themeOverride,
}: IconProps) {
  const { colors, colorsOverride } = useTheme();
  const drawing = drawingOf(name);
  // An unknown name still takes up `size` × `size`, so the layout around it doesn't shift.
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
