export type TypographyMode = 'regular' | 'medium' | 'bold';

export interface FontStyle {
  fontFamily: string;
  fontSize: number;
  fontStyle: 'normal';
  letterSpacing: number;
  /** Line height in points. By default the font's own. */
  lineHeight?: number;
}

function scale(
  fontSize: number,
  letterSpacing: number,
  lineHeight?: number,
): Record<TypographyMode, FontStyle> {
  const style = (fontFamily: string): FontStyle => ({
    fontFamily,
    fontSize,
    fontStyle: 'normal',
    letterSpacing,
    ...(lineHeight !== undefined && { lineHeight }),
  });
  return { regular: style('Torvel-Regular'), medium: style('Torvel-Medium'), bold: style('Torvel-Bold') };
}

/**
 * Additional width of the spaces between words in browsers, as a fraction of the font size. The reduced letter spacing
 * takes 0.04 em from the last letter of a word and from the space itself, so words would run together.
 */
export const EXTRA_WORD_SPACING = 0.08;

export const typography = {
  massiveNumber: scale(100, -4),
  xLargeNumber: scale(80, -3.2),
  largeNumber: scale(45, -1.8, 55),
  largeTitle: scale(34, -1.36, 45),
  title1: scale(28, -1.12, 38),
  title2: scale(22, -0.88, 29),
  title3: scale(20, -0.8, 30),
  body: scale(17, -0.68, 25),
  headline: scale(17, -0.68, 23),
  callout: scale(16, -0.64, 21),
  subheadline: scale(15, -0.6, 20),
  footnote: scale(13, -0.52, 17),
  caption1: scale(12, -0.48, 16),
  caption2: scale(11, -0.44, 15),
};

export type TypographyVariant = keyof typeof typography;
export type TypographyScale = Readonly<
  Record<TypographyVariant, Readonly<Record<TypographyMode, FontStyle>>>
>;
