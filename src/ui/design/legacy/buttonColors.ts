import type { ColorName, ColorTable } from '@/ui/design/tokens/colors';
import { colorNames } from '@/ui/design/tokens/names';

export type DeprecatedButtonVariant = 'contained' | 'outlined' | 'text';

/** Name of a theme colour, or any other colour. */
export type NameOrColor = ColorName | (string & {});

interface ButtonColors {
  variant: DeprecatedButtonVariant;
  color?: NameOrColor;
  isLight: boolean;
  isColorType: boolean;
  hasLightText: boolean;
}

/** Background colours on which the label is light. On all others it is dark. */
const withLightText: readonly string[] = ['danger', 'warning', 'error', 'bgMain'];

export const getColorFlags = (color?: NameOrColor) => ({
  isColorType: (colorNames as readonly string[]).includes(color ?? ''),
  hasLightText: withLightText.includes(color ?? ''),
});

export function resolveColor(colors: ColorTable, color?: NameOrColor): string {
  if (!color) return colors.primary;
  return getColorFlags(color).isColorType ? colors[color as ColorName] : color;
}

/** Returns the colour of the label and the spinner. */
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

/** Returns the name of the icon's colour. Only for buttons whose own colour is a theme colour. */
export function getIconColor({ variant, color, isLight, hasLightText }: ButtonColors): ColorName {
  if (variant !== 'contained') return (color || 'primary') as ColorName;
  return hasLightText || (color === 'primary' && isLight) ? 'text' : 'bgContent';
}
