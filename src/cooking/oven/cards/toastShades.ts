import { CALCULATOR_IMAGES_BASE_URL } from '@/base/mediaHosts';

const shades = [1, 2, 3, 4, 5] as const;

/** File names of the pictures, by shade level. */
export const TOAST_SHADE_IMAGES: readonly string[] = shades.map((shade) => `img_toast_shade${shade}_01.png`);
export const BAGEL_SHADE_IMAGES: readonly string[] = shades.map((shade) => `img_bagel_shade${shade}_01.png`);

/** Colours from light to dark, in the slider's direction. */
export const TOAST_SHADE_COLORS: readonly string[] = [
  '#F4EBA6',
  '#F4EBA6',
  '#ECD688',
  '#F4C87F',
  '#E5934C',
  '#AE5615',
  '#974F2A',
  '#572819',
];

/** Returns the addresses of the pictures that show each shade of toast. */
export const getToastImages = (names: readonly string[], isTablet: boolean): string[] =>
  names.map((name) => `${CALCULATOR_IMAGES_BASE_URL}/${isTablet ? '1024' : '512'}/${name}`);
