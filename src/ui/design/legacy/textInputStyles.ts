import type { TextStyle, ViewStyle } from 'react-native';
import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { DeviceType } from '@/ui/design/tokens/names';

/** Screens that put the field under a title take this from the margin between them. */
export const CAPTION_LINE_HEIGHT = 16;

const HEIGHTS: Readonly<Record<DeviceType, number>> = { SMALL: 40, DEFAULT: 48, TABLET: 48 };
const MULTILINE_HEIGHT = 160;

interface State {
  isEditable: boolean;
  isWrong: boolean;
  isFocused: boolean;
  /** Of the border while nothing is the matter. */
  borderColor: ColorName;
}

interface InputColors {
  border: ColorName;
  text: ColorName;
  /** Of the placeholder and the caption, which tell of an error also while the field is off. */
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
  // Least heights: texts may be set to grow.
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
      // Browsers give a field a width of its own, which would push the icon out.
      minWidth: 0,
      // The frame around it shows the focus. Browsers draw their own kind of outline whatever its width is.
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
