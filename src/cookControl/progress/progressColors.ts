import type { ColorName } from '@/ui/design/tokens/colors';

interface BadgeLook {
  variant: 'outlined' | 'contained';
  color: ColorName;
  backgroundColor: ColorName;
}

/** How the icon stands out that says what an appliance does. */
export const variantProgressIconColorMap = {
  primary: {
    variant: 'outlined',
    color: 'surfaceSecondary',
    backgroundColor: 'surfacePrimaryBackground',
  },
  secondary: {
    variant: 'outlined',
    color: 'surfaceDestructionPrimary',
    backgroundColor: 'surfacePrimaryBackground',
  },
  tertiary: {
    variant: 'contained',
    color: 'surfaceSecondary',
    backgroundColor: 'surfaceDestructionPrimary',
  },
  gcPrimary: {
    variant: 'contained',
    color: 'surfaceSecondary',
    backgroundColor: 'surfacePrimaryBackground',
  },
  gcSecondary: {
    variant: 'outlined',
    color: 'surfaceAccent',
    backgroundColor: 'surfacePrimaryBackground',
  },
} as const satisfies Record<string, BadgeLook>;

export type ProgressVariant = keyof typeof variantProgressIconColorMap;
