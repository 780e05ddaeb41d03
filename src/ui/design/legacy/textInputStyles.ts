import type { TextStyle, ViewStyle } from 'react-native';
import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { DeviceType } from '@/ui/design/tokens/names';

/**
 * Height of a line above the field, in points. Screens that show a title there subtract it from the space between title
 * and field.
 */
export const CAPTION_LINE_HEIGHT = 16;

const HEIGHTS: Readonly<Record<DeviceType, number>> = { SMALL: 40, DEFAULT: 48, TABLET: 48 };
const MULTILINE_HEIGHT = 160;

interface State {
  isEditable: boolean;
  isWrong: boolean;
  isFocused: boolean;
  /** Colour of the border if the field has neither the focus nor an error. */
  borderColor: ColorName;
}

interface InputColors {
  border: ColorName;
  text: ColorName;
  /** Colour of the placeholder and the caption. They have the colour of an error even if the field is disabled. */
  hint: ColorName;
}

export function getInputColors({ isEditable, isWrong, isFocused, borderColor }: State): InputColors {
  const hint = isWrong ? 'error' : 'lowEmphasis';
  if (!isEditable) return { border: 'lowEmphasis', text: 'lowEmphasis', hint };
  if (isWrong) return { border: 'error', text: 'error', hint };
  return { border: isFocused ? 'primary' : borderColor, text: 'text', hint };
}

interface Look {
  colors: InputColors;
  size: DeviceType;
  multiline: boolean;
  borderless: boolean;
  maxCaptionLines: number;
}

export function getInputStyles(
  { colors, spacing, typography }: Theme,
  { colors: names, size, multiline, borderless, maxCaptionLines }: Look,
) {
  const height = multiline ? MULTILINE_HEIGHT : HEIGHTS[size];
  const { fontFamily, fontSize, letterSpacing } = typography.body.regular;
  // Use minimum heights instead of fixed ones, because the user may have enlarged texts.
  return {
    caption: {
      width: '100%',
      minHeight: maxCaptionLines * CAPTION_LINE_HEIGHT,
      justifyContent: 'flex-end',
    } satisfies ViewStyle,
    box: {
      flexDirection: 'row',
      justifyContent: 'space-between',
      alignItems: multiline ? 'flex-start' : 'center',
      minHeight: height,
      borderRadius: multiline ? 16 : height / 2,
      ...border(borderless ? 0 : 0.5, 'solid', colors[names.border]),
    } satisfies ViewStyle,
    field: {
      flex: 1,
      // Override the browser's minimum width for text fields, which would push the icon out.
      minWidth: 0,
      // Hide the browser's outline, because the frame around the field shows the focus. The style must be set, too:
      // browsers draw their default outline even with a width of 0.
      outlineStyle: 'solid',
      outlineWidth: 0,
      minHeight: multiline ? height - spacing.sm : height,
      paddingVertical: 11.5,
      paddingHorizontal: spacing.sm,
      fontFamily,
      fontSize,
      letterSpacing,
      color: colors[names.text],
      textAlignVertical: multiline ? 'top' : 'center',
    } satisfies TextStyle,
    choice: { flex: 1, paddingVertical: 11.5, paddingHorizontal: spacing.sm } satisfies TextStyle,
    icon: { marginRight: spacing.sm } satisfies ViewStyle,
    count: { paddingTop: spacing.s } satisfies TextStyle,
  };
}
