/*
 * Finds the font properties of a text variant, under its current or its older name. An older name
 * is first translated into a current variant with a fixed mode, then both kinds read the same
 * scale of the theme. The results are the theme's own objects, so callers must copy them before
 * changing anything, as `Typography` does by spreading them.
 */
import type { Theme } from '@/ui/design/theme/createTheme';
import type { DeprecatedTypographyVariant } from '@/ui/design/tokens/names';
import type { FontStyle, TypographyMode, TypographyVariant } from '@/ui/design/tokens/typography';

export type AnyTypographyVariant = TypographyVariant | DeprecatedTypographyVariant;

/** For each older variant name, the current text style. */
export const deprecatedTypographyVariantMap: Readonly<
  Record<DeprecatedTypographyVariant, { variant: TypographyVariant; mode: TypographyMode }>
> = {
  h1: { variant: 'largeTitle', mode: 'bold' },
  h2: { variant: 'title1', mode: 'bold' },
  h3: { variant: 'title2', mode: 'bold' },
  h4: { variant: 'title3', mode: 'regular' },
  h5: { variant: 'headline', mode: 'regular' },
  h6: { variant: 'callout', mode: 'bold' },
  subhead1: { variant: 'subheadline', mode: 'medium' },
  subhead2: { variant: 'footnote', mode: 'bold' },
  buttonPrimary: { variant: 'headline', mode: 'medium' },
  buttonSecondary: { variant: 'headline', mode: 'regular' },
  body1: { variant: 'body', mode: 'regular' },
  body2: { variant: 'subheadline', mode: 'medium' },
  caption: { variant: 'caption1', mode: 'regular' },
  overline: { variant: 'caption2', mode: 'regular' },
};

/**
 * Looks at own keys only, so a name inherited from `Object.prototype` doesn't count as an older
 * variant.
 */
const isDeprecated = (variant: AnyTypographyVariant): variant is DeprecatedTypographyVariant =>
  Object.hasOwn(deprecatedTypographyVariantMap, variant);

interface FontStyleOptions {
  theme: Pick<Theme, 'typography'>;
  variant?: AnyTypographyVariant;
  /** Weight of the font. Older variants ignore it, because theirs is fixed. */
  mode?: TypographyMode;
}

export function getFontStyles({ theme, variant, mode = 'regular' }: FontStyleOptions): Partial<FontStyle> {
  if (!variant) return {};
  if (!isDeprecated(variant)) return theme.typography[variant][mode];
  // For example, `h1` with the mode `regular` gives `largeTitle` in `bold`, because the requested
  // mode isn't read on this path.
  const current = deprecatedTypographyVariantMap[variant];
  return theme.typography[current.variant][current.mode];
}
