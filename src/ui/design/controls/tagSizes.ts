import type { SpacingName } from '@/ui/design/tokens/spacing';
import type { TypographyVariant } from '@/ui/design/tokens/typography';

interface TagLook {
  iconSize: number;
  typography: TypographyVariant;
  height: SpacingName;
  paddingHorizontal: SpacingName;
  borderRadius: SpacingName;
  gap: SpacingName;
}

export const stylingMap = {
  small: {
    iconSize: 12,
    typography: 'caption1',
    height: 'sm',
    paddingHorizontal: 'xs',
    borderRadius: 'xs',
    gap: 'xs',
  },
  medium: {
    iconSize: 16,
    typography: 'subheadline',
    height: 'ml',
    paddingHorizontal: 's',
    borderRadius: 's',
    gap: 'xs',
  },
  large: {
    iconSize: 24,
    typography: 'body',
    height: 'xl',
    paddingHorizontal: 'sm',
    borderRadius: 's',
    gap: 's',
  },
} as const satisfies Record<string, TagLook>;

export type TagSize = keyof typeof stylingMap;
