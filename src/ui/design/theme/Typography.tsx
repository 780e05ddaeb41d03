import { Children, type ComponentProps, createContext, memo, type ReactNode, useContext } from 'react';
import { type GestureResponderEvent, Platform, StyleSheet, Text, type TextStyle } from 'react-native';
import { capitalize, capitalizeWords } from '@/base/text';
import { hasTitleCase } from '@/i18n/toTitle';
import { usePressFilter } from '@/ui/design/controls/presses';
import type { Theme } from '@/ui/design/theme/createTheme';
import { type AnyTypographyVariant, getFontStyles } from '@/ui/design/theme/fontStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import type { TypographyMode } from '@/ui/design/tokens/typography';

type TextProps = ComponentProps<typeof Text>;

export interface TypographyProps extends TextProps {
  /** Text style. A text inside another `Typography` inherits the properties that aren't set. */
  variant?: AnyTypographyVariant;
  mode?: TypographyMode;
  color?: ColorName | 'inherit';
  /** Theme from which the colour is taken, for example for texts above photos. By default the current one. */
  themeOverride?: ThemeType;
  textAlign?: TextStyle['textAlign'];
  alignSelf?: TextStyle['alignSelf'];
}

/** Maximum enlargement of texts that the layouts support, as a factor. */
export const MAX_TEXT_SCALE = 2;

const InsideText = createContext(false);

/** A text. All texts of the app use this component. */
export const Typography = memo(function Typography({
  variant,
  mode,
  color,
  themeOverride,
  textAlign,
  alignSelf,
  style,
  children,
  ...rest
}: TypographyProps) {
  const theme = useTheme();
  const isRun = useContext(InsideText);
  const own = getTextStyle(theme, {
    variant: variant ?? (isRun ? undefined : 'body'),
    mode,
    color: color ?? (isRun ? 'inherit' : 'textPrimary'),
    themeOverride,
    textAlign,
    alignSelf,
    // Underline links within a text, because not every user can recognise them by their colour.
    textDecorationLine: isRun && rest.onPress ? 'underline' : undefined,
  });

  const write = StyleSheet.flatten(style)?.textTransform === 'capitalize' ? getCapitalizer() : undefined;
  const content =
    typeof children === 'string'
      ? layOut(write ? write(children) : children)
      : Children.map(children, (part) => (typeof part === 'string' ? layOut(part) : part));
  const TextView = rest.onPress ? Link : Text;
  return (
    <TextView
      maxFontSizeMultiplier={MAX_TEXT_SCALE}
      {...rest}
      style={[own, getLimitStyle(rest.numberOfLines), style, write && asWritten]}
    >
      {/* Only provide the context if the text may contain other texts. A plain string doesn't. */}
      {isRun || typeof content === 'string' ? content : <InsideText value={true}>{content}</InsideText>}
    </TextView>
  );
});

type Look = Pick<
  TypographyProps,
  'variant' | 'mode' | 'color' | 'themeOverride' | 'textAlign' | 'alignSelf'
> &
  Pick<TextStyle, 'textDecorationLine'>;

const stylesByTheme = new WeakMap<Theme, Map<string, TextStyle>>();

/**
 * Returns the style for a text. Texts with the same look share one style. Browsers would set the properties of a new
 * style one by one, which is slow on pages with many texts.
 */
function getTextStyle(theme: Theme, look: Look): TextStyle {
  const known = stylesByTheme.get(theme) ?? new Map<string, TextStyle>();
  stylesByTheme.set(theme, known);
  const key = Object.values(look).join();
  const style = known.get(key) ?? StyleSheet.create({ look: createTextStyle(theme, look) }).look;
  known.set(key, style);
  return style;
}

function createTextStyle(theme: Theme, { variant, mode, color, themeOverride, ...rest }: Look): TextStyle {
  const font = variant
    ? getFontStyles({ theme, variant, mode })
    : mode && { fontFamily: theme.typography.body[mode].fontFamily };
  return {
    ...rest,
    ...font,
    ...(color && color !== 'inherit' && { color: theme.colorsOverride(color, themeOverride) }),
  };
}

/**
 * Whether the browser can show the edge of the last letter beyond the text's box. Browsers reduce the letter spacing by
 * taking 0.04 em from the width of each letter, so the last letter extends beyond the box. In a text with limited
 * lines, this edge would be cut off.
 */
const canShowEdge = Platform.OS === 'web' && globalThis.CSS?.supports('overflow-clip-margin', '1px');
const lines = { overflow: 'clip', overflowClipMargin: '0.08em' } as object;
// Lets a text of one line shrink in a row. Without `minWidth: 0`, browsers would keep it as wide as its content.
const oneLine = { ...lines, minWidth: 0 };

function getLimitStyle(numberOfLines?: number): object | undefined {
  if (!canShowEdge || !numberOfLines) return undefined;
  return numberOfLines === 1 ? oneLine : lines;
}

/**
 * Maximum length of a text. The rest is cut off, because browsers need many seconds for some longer texts, for example
 * one letter with thousands of accents. Any user could write such a comment.
 */
const MAX_LENGTH = 5000;

const layOut = (text: string): ReactNode =>
  keepWifiOnOneLine(text.length > MAX_LENGTH ? `${text.slice(0, MAX_LENGTH)}…` : text);

const WIFI = /(wi-)(fi)/i;

/** Prevents a line break after the hyphen of "Wi-Fi". */
function keepWifiOnOneLine(text: string): ReactNode {
  const [before, wi, fi, ...after] = text.split(WIFI);
  if (!wi || !fi) return text;
  const rest = keepWifiOnOneLine(after.join(''));
  if (Platform.OS !== 'web') return `${before}${wi}\u2060${fi}${rest}`;
  // Use an element without line breaks in browsers. The invisible character that phones get would also be in copied
  // texts and disturb searches.
  return (
    <>
      {before}
      <Text style={{ whiteSpace: 'nowrap' } as object}>{wi + fi}</Text>
      {rest}
    </>
  );
}

const asWritten = { textTransform: 'none' } as const;

/**
 * Returns a function that capitalises texts. Undefined if the system does this correctly. Some languages capitalise
 * only the first word of a title. And iPhones change all other letters of a word to lower case, so "TV12" would become
 * "Tv12".
 */
function getCapitalizer() {
  if (!hasTitleCase()) return capitalize;
  return Platform.OS === 'ios' ? capitalizeWords : undefined;
}

/**
 * A text that can be pressed is a link for screen readers and the keyboard. In browsers the page must handle the return
 * key itself.
 */
function Link({ onPress, ...rest }: TextProps) {
  const { counts } = usePressFilter();
  const press = (event: GestureResponderEvent) => counts(event.nativeEvent) && onPress?.(event);
  const onKeyDown = (event: { key: string }) => event.key === 'Enter' && press(event as never);
  return <Text role="link" {...(Platform.OS === 'web' && { onKeyDown })} {...rest} onPress={press} />;
}
