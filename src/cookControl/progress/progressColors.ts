/*
 * Holds the look of each progress variant in one map, and derives from its keys the type by which
 * the functions for cooker and oven texts name their choice.
 */
import type { ColorName } from '@/ui/design/tokens/colors';

/**
 * The map is checked against this shape with satisfies, which keeps its exact keys and values
 * instead of widening them.
 */
interface BadgeStyle {
  variant: 'outlined' | 'contained';
  color: ColorName;
  backgroundColor: ColorName;
}

/** Styles of the icon that shows what an appliance is doing, keyed by variant. */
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
} as const satisfies Record<string, BadgeStyle>;

/**
 * Adding a style to the map extends this type, and removing one makes code that still names it
 * fail to compile.
 */
export type ProgressVariant = keyof typeof variantProgressIconColorMap;
