import { primatives } from '@/ui/design/tokens/primitives';

const { values } = primatives;

const defaultMobile = {
  xs: values._4Px,
  s: values._8Px,
  sm: values._16Px,
  m: values._24Px,
  ml: values._32Px,
  l: values._40Px,
  xl: values._48Px,
  xxl: values._56Px,
  massive: values._64Px,
  colossal: values._72Px,
  specificValuesSegmentedController: values._6Px,
  specificValuesIconContainer: values._22Px,
  specificValuesButtonChunky: values._64Px,
  specificValuesButtonSmall: values._48Px,
  radiiCornerRadius: values._16Px,
};

export type SpacingName = keyof typeof defaultMobile;
export type Spacing = Readonly<Record<SpacingName, number>>;

const small: Spacing = {
  xs: 0,
  s: 0,
  sm: 0,
  m: 0,
  ml: 0,
  l: 0,
  xl: 0,
  xxl: 0,
  massive: 0,
  colossal: 0,
  specificValuesSegmentedController: 0,
  specificValuesIconContainer: 0,
  specificValuesButtonChunky: 0,
  specificValuesButtonSmall: 0,
  radiiCornerRadius: values._16Px,
};

const tablet: Spacing = {
  xs: values._4Px,
  s: values._8Px,
  sm: values._16Px,
  m: values._24Px,
  ml: values._32Px,
  l: values._32Px,
  xl: values._32Px,
  xxl: values._32Px,
  massive: values._32Px,
  colossal: values._32Px,
  specificValuesSegmentedController: 0,
  specificValuesIconContainer: values._24Px,
  specificValuesButtonChunky: values._24Px,
  specificValuesButtonSmall: 0,
  radiiCornerRadius: values._16Px,
};

/** Spacing in points. The theme of every screen class is made from `defaultMobile`. */
export const gridLayout: Readonly<Record<'defaultMobile' | 'small' | 'tablet', Spacing>> = {
  defaultMobile,
  small,
  tablet,
};
