import { type ColorName, colors } from '@/ui/design/tokens/colors';

/** Screen classes. */
export const DeviceType = { SMALL: 'SMALL', DEFAULT: 'DEFAULT', TABLET: 'TABLET' } as const;
export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType];

/** Colour themes. */
export const ThemeTypes = { DARK: 'dark', LIGHT: 'light' } as const;
export type ThemeType = (typeof ThemeTypes)[keyof typeof ThemeTypes];

export const deprecatedTypographyVariantNames = [
  'h1',
  'h2',
  'h3',
  'h4',
  'h5',
  'h6',
  'subhead1',
  'subhead2',
  'buttonPrimary',
  'buttonSecondary',
  'body1',
  'body2',
  'caption',
  'overline',
] as const;
export type DeprecatedTypographyVariant = (typeof deprecatedTypographyVariantNames)[number];

/** Tells a colour's name from a literal colour when it arrives as data. */
export const colorNames = Object.keys(colors.dark) as readonly ColorName[];
