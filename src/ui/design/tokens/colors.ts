import { modes } from '@/ui/design/tokens/modes';
import { primatives } from '@/ui/design/tokens/primitives';

const { monochrome, supportingColors, opacities } = primatives.colors;
const { darkMode, lightMode } = supportingColors;

/** Older colour names. Many views still use them together with the newer names in `modes`. */
const olderDark = {
  primary: darkMode.lime,
  neutral: monochrome.white,
  danger: darkMode.chili,
  warning: darkMode.orange,
  error: darkMode.chili,
  info: '#28c5f9',
  bgMain: monochrome.poblano,
  text: monochrome.oat,
  bgContent: monochrome.grey6,
  dropShadow: monochrome.poblano,
  scrim: opacities.poblano90,
  lowEmphasis: monochrome.gray2,
  pumpkin: '#ffedd1',
  lemon: '#FFE163',
  peach: '#FF967D',
  sage: '#B2B27B',
  genipapo: '#99A9FF',
  kale: '#68C295',
  salt: monochrome.white,
  pepper: '#393c3a',
  bgTip: monochrome.white,
  lime30: '#224C33',
  water30: '#18404C',
  water30GradientOverlay: '#18404C',
  chili10GradientOverlay: '#2F1F1F',
};

export type ColorName = keyof typeof olderDark | keyof typeof modes.dark;
export type ColorTable = Readonly<Record<ColorName, string>>;

export const darkThemeColors: ColorTable = { ...olderDark, ...modes.dark };

export const lightThemeColors: ColorTable = {
  ...olderDark,
  primary: lightMode.lime,
  neutral: monochrome.grey6,
  danger: lightMode.chili,
  warning: lightMode.orange,
  error: lightMode.chili,
  info: '#322f99',
  bgMain: monochrome.oat,
  text: monochrome.poblano,
  bgContent: monochrome.white,
  dropShadow: monochrome.oat,
  lowEmphasis: monochrome.gray3,
  pumpkin: '#C1C195',
  lime30: '#C3E5D1',
  water30: '#BBE3EF',
  water30GradientOverlay: '#BBE3EF',
  chili10GradientOverlay: '#FBE4E0',
  ...modes.light,
};

export const colors = { dark: darkThemeColors, light: lightThemeColors } as const;
