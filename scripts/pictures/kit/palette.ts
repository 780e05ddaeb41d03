import { primatives } from '../../../src/ui/design/tokens/primitives.ts';

const { monochrome, supportingColors } = primatives.colors;
const { darkMode, lightMode } = supportingColors;

/** Colours of a material with light from the left: the lit edge, the surface and the shaded side. */
export interface Material {
  light: string;
  base: string;
  shade: string;
}

/** Colours for both light and dark pages: none is as dark or as bright as the page behind it. */
export const materials = {
  graphite: { light: '#84928D', base: '#53605C', shade: '#3B4542' },
  steel: { light: '#EEF2F0', base: '#C3CBC8', shade: '#96A09C' },
  silver: { light: '#F3F5F4', base: '#D5D7D7', shade: '#AEB3B2' },
  white: { light: '#FFFFFF', base: '#EDEFEE', shade: '#C9CECC' },
  navy: { light: '#2F5292', base: '#12346F', shade: '#00205B' },
  red: { light: '#DE4467', base: '#BF0D3E', shade: '#960A31' },
  wood: { light: '#D9A877', base: '#BF8650', shade: '#9A6839' },
  night: { light: '#66726E', base: '#343D3A', shade: '#232A28' },
} as const satisfies Record<string, Material>;

export const colors = {
  lime: darkMode.lime,
  leaf: darkMode.parsley,
  palm: darkMode.palm,
  chili: darkMode.chili,
  chiliDark: '#B9202A',
  orange: darkMode.orange,
  banana: lightMode.banana,
  cacao: darkMode.cacao,
  water: supportingColors.water,
  sky: supportingColors.v1Probe,
  prune: supportingColors.prune,
  white: monochrome.oat,
  black: monochrome.gray5,
  gray: monochrome.gray2,
  darkGray: monochrome.gray3,
  /** Inside of a display, an oven or a pot. */
  inside: '#1D2221',
  /** Area behind a scene. Visible on light and dark pages. */
  mist: '#9A9D9B33',

  rare: '#C8323E',
  pink: '#E8858A',
  meat: '#A65239',
  crust: '#7C3B26',
  fat: '#F3D9BD',
  golden: '#E2933A',
  goldenLight: '#F2B565',
  goldenDark: '#B9691F',
  crumb: '#F8E3B8',
  bone: '#EAD9C0',
  salmon: '#FA8E6B',
  salmonLine: '#FFC7B0',
  fish: '#6FA9BD',
  fishDark: '#4B8299',
} as const;
