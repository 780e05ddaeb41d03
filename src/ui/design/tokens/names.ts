import { type ColorName, colors } from '@/ui/design/tokens/colors';

/** Size classes of screens. */
export const DeviceType = { SMALL: 'SMALL', DEFAULT: 'DEFAULT', TABLET: 'TABLET' } as const;
export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType];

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

/** Names of all colours. Used to distinguish a colour's name from a literal colour such as "#28c5f9". */
export const colorNames = Object.keys(colors.dark) as readonly ColorName[];
