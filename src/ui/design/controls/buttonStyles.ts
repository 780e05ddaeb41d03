import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { ThemeTypes } from '@/ui/design/tokens/names';

interface VariantColors {
  /** The fill that lies over the button. */
  overlayBg?: ColorName;
  textColor: ColorName;
  /** The button itself, seen where the fill doesn't reach yet. */
  loadingBg?: ColorName;
  borderColor?: ColorName;
}

export const variantColorMap = {
  primary: { overlayBg: 'surfaceAccent', textColor: 'textTertiary', loadingBg: 'surfaceAccentOpacity50' },
  secondary: { overlayBg: 'surfaceSecondary', textColor: 'textTertiary', loadingBg: 'surfaceNeutral' },
  tertiary: { overlayBg: 'surfacePrimaryCard', textColor: 'textPrimary' },
  destructivePrimary: {
    overlayBg: 'surfaceDestructionPrimary',
    textColor: 'textTertiary',
    loadingBg: 'surfaceDestructionOpacity40',
  },
  destructiveSecondary: { overlayBg: 'surfacePrimaryCard', textColor: 'textDestructionPrimary' },
  destructiveSecondaryOnSurface: { overlayBg: 'surfaceSecondaryCard', textColor: 'textDestructionPrimary' },
  transparent: { textColor: 'textPrimary' },
  transparentDestructive: { textColor: 'textDestructionPrimary' },
  primaryOpacity50: { overlayBg: 'surfaceAccentOpacity50', textColor: 'textPrimary' },
  tertiaryOnSurface: { overlayBg: 'surfacePrimaryBackground', textColor: 'textPrimary' },
  tertiaryOnSurfaceAccent: { overlayBg: 'surfacePrimaryBackground', textColor: 'textAccent' },
  quaternary: { overlayBg: 'surfaceSecondaryCard', textColor: 'textPrimary' },
  selected: { overlayBg: 'surfaceAccentSecondary', textColor: 'textAccent' },
  tertiaryCardPrimary: { overlayBg: 'surfaceTertiaryCard', textColor: 'textPrimary' },
  tertiaryCardAccent: { overlayBg: 'surfaceTertiaryCard', textColor: 'textAccent' },
} as const satisfies Record<string, VariantColors>;

export type ButtonVariant = keyof typeof variantColorMap;
export type ButtonSize = 'default' | 'large' | 'mini';

interface ButtonLook {
  variant: ButtonVariant;
  disabled: boolean;
  size: ButtonSize;
  textTransform: 'capitalize' | 'uppercase' | 'none';
  /** It fills up while something goes on. */
  isFilling: boolean;
}

const TABLET_WIDTH = 448;

export const useStyles = makeStyles(
  (
    { colors, colorsOverride, spacing, deviceInfo },
    { variant, disabled, size, textTransform, isFilling }: ButtonLook,
  ) => {
    const { overlayBg, loadingBg, borderColor }: VariantColors = variantColorMap[variant];
    // Least heights, so that a label grows with the phone's text size instead of being cut off.
    const minHeight = { default: spacing.xl, large: spacing.specificValuesButtonChunky, mini: undefined }[
      size
    ];
    return {
      root: {
        overflow: 'hidden',
        borderRadius: 100,
        // A browser's focus ring may have the colour of the button.
        outlineOffset: 2,
        backgroundColor: loadingBg && colors[loadingBg],
        opacity: disabled ? 0.5 : 1,
        ...(borderColor && border(0.5, 'solid', colors[borderColor])),
        ...(deviceInfo.isTablet &&
          size === 'large' && { width: TABLET_WIDTH, maxWidth: '100%', alignSelf: 'center' }),
      },
      overlay: {
        position: 'absolute',
        top: 0,
        bottom: 0,
        left: 0,
        width: '100%',
        backgroundColor: overlayBg && colors[overlayBg],
      },
      contentWrapper: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        // The label stays in the middle of a button that is as high as its neighbour.
        flexGrow: 1,
        flexShrink: 0,
        gap: spacing.s,
        minHeight,
        paddingVertical: spacing.s,
        paddingHorizontal: spacing.sm,
      },
      // Without the least width, browsers don't break a word that is longer than the button.
      text: {
        flexShrink: 1,
        minWidth: 0,
        textAlign: 'center',
        textTransform,
        // A light label can't be read on the pale part that the fill hasn't reached.
        ...(isFilling && variant === 'primary' && { color: colorsOverride('textTertiary', ThemeTypes.DARK) }),
      },
    };
  },
);
