import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { ThemeTypes } from '@/ui/design/tokens/names';

interface VariantColors {
  /** Colour of the button. If the button shows progress, only the completed part has this colour. */
  overlayBg?: ColorName;
  textColor: ColorName;
  /** Colour of the part that the progress hasn't reached yet. */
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
  /** Whether the button shows progress. */
  isFilling: boolean;
}

const TABLET_WIDTH = 448;

export const useStyles = makeStyles(
  (
    { colors, colorsOverride, spacing, deviceInfo },
    { variant, disabled, size, textTransform, isFilling }: ButtonLook,
  ) => {
    const { overlayBg, loadingBg, borderColor }: VariantColors = variantColorMap[variant];
    // Minimum height of the label's area. Enlarged labels make the button higher instead of being cut off.
    const minHeight = { default: spacing.xl, large: spacing.specificValuesButtonChunky, mini: undefined }[
      size
    ];
    return {
      root: {
        overflow: 'hidden',
        borderRadius: 100,
        // Leave a gap before the browser's focus ring, which may have the same colour as the button.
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
        // Centre the label if the button is stretched to the height of its neighbour.
        flexGrow: 1,
        flexShrink: 0,
        gap: spacing.s,
        minHeight,
        paddingVertical: spacing.s,
        paddingHorizontal: spacing.sm,
      },
      // Set `minWidth`, because browsers otherwise don't break a word that is wider than the button.
      text: {
        flexShrink: 1,
        minWidth: 0,
        textAlign: 'center',
        textTransform,
        // Use a dark label, which is readable on the pale part that the progress hasn't reached yet.
        ...(isFilling && variant === 'primary' && { color: colorsOverride('textTertiary', ThemeTypes.DARK) }),
      },
    };
  },
);
