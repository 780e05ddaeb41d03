import type { ColorName, ColorTable } from '@/ui/design/tokens/colors';
import { colorNames } from '@/ui/design/tokens/names';

export type DeprecatedButtonVariant = 'contained' | 'outlined' | 'text';

/** A colour of the theme by name, or any colour. */
export type NameOrColor = ColorName | (string & {});

interface ButtonColors {
  variant: DeprecatedButtonVariant;
  color?: NameOrColor;
  isLight: boolean;
  isColorType: boolean;
  hasLightText: boolean;
}

/** Fills on which the dark label of the other buttons is hard to read. */
const withLightText: readonly string[] = ['danger', 'warning', 'error', 'bgMain'];

export const getColorFlags = (color?: NameOrColor) => ({
  isColorType: (colorNames as readonly string[]).includes(color ?? ''),
  hasLightText: withLightText.includes(color ?? ''),
});

export function resolveColor(colors: ColorTable, color?: NameOrColor): string {
  if (!color) return colors.primary;
  return getColorFlags(color).isColorType ? colors[color as ColorName] : color;
}

/** The colour of the label and of the spinner. */
export function getChildrenColor({
  variant,
  color,
  isLight,
  isColorType,
  hasLightText,
  textColor,
  theme,
}: ButtonColors & { textColor?: string; theme: { colors: ColorTable } }): string {
  const { colors } = theme;
  if (variant !== 'contained') return resolveColor(colors, color);
  if (hasLightText || (color === 'primary' && isLight)) return colors.text;
  return (color && !isColorType && textColor) || colors.bgContent;
}

/** The name of the icon's colour, for a button whose own colour has a name. */
export function getIconColor({ variant, color, isLight, hasLightText }: ButtonColors): ColorName {
  if (variant !== 'contained') return (color || 'primary') as ColorName;
  return hasLightText || (color === 'primary' && isLight) ? 'text' : 'bgContent';
}
