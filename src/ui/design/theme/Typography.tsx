import { Children, type ComponentProps, createContext, memo, type ReactNode, useContext } from 'react';
import { type GestureResponderEvent, Platform, StyleSheet, Text, type TextStyle } from 'react-native';
import { capitalize, capitalizeWords } from '@/base/text';
import { hasTitleCase } from '@/i18n/toTitle';
import { usePressJudge } from '@/ui/design/controls/presses';
import type { Theme } from '@/ui/design/theme/createTheme';
import { type AnyTypographyVariant, getFontStyles } from '@/ui/design/theme/fontStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import type { TypographyMode } from '@/ui/design/tokens/typography';

type TextProps = ComponentProps<typeof Text>;

export interface TypographyProps extends TextProps {
  /** A run inside another text takes that text's font and colour for what it leaves out. */
  variant?: AnyTypographyVariant;
  mode?: TypographyMode;
  color?: ColorName | 'inherit';
  /** Takes the colour from this theme whatever the current one is, as for texts over photographs. */
  themeOverride?: ThemeType;
  textAlign?: TextStyle['textAlign'];
  alignSelf?: TextStyle['alignSelf'];
}

/** The layout of the views holds up to this growth of the phone's text size. */
export const MAX_GROWTH = 2;

const InsideText = createContext(false);

/** The text view. */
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
  const own = getLook(theme, {
    variant: variant ?? (isRun ? undefined : 'body'),
    mode,
    color: color ?? (isRun ? 'inherit' : 'textPrimary'),
    themeOverride,
    textAlign,
    alignSelf,
    // Not everybody tells it by its colour.
    textDecorationLine: isRun && rest.onPress ? 'underline' : undefined,
  });

  const write = StyleSheet.flatten(style)?.textTransform === 'capitalize' ? findCapitals() : undefined;
  const content =
    typeof children === 'string'
      ? keepTogether(write ? write(children) : children)
      : Children.map(children, (part) => (typeof part === 'string' ? keepTogether(part) : part));
  const TextView = rest.onPress ? Link : Text;
  return (
    <TextView
      maxFontSizeMultiplier={MAX_GROWTH}
      {...rest}
      style={[own, getLimitStyle(rest.numberOfLines), style, write && asWritten]}
    >
      {/* A plain text holds no run. */}
      {isRun || typeof content === 'string' ? content : <InsideText value={true}>{content}</InsideText>}
    </TextView>
  );
});

type Look = Pick<
  TypographyProps,
  'variant' | 'mode' | 'color' | 'themeOverride' | 'textAlign' | 'alignSelf'
> &
  Pick<TextStyle, 'textDecorationLine'>;

const looks = new WeakMap<Theme, Map<string, TextStyle>>();

/** Texts that look the same share one style: browsers would set each property of a new one by itself, and pages hold many texts. */
function getLook(theme: Theme, look: Look): TextStyle {
  const known = looks.get(theme) ?? new Map<string, TextStyle>();
  looks.set(theme, known);
  const key = Object.values(look).join();
  const style = known.get(key) ?? StyleSheet.create({ look: createLook(theme, look) }).look;
  known.set(key, style);
  return style;
}

function createLook(theme: Theme, { variant, mode, color, themeOverride, ...rest }: Look): TextStyle {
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
 * Browsers draw letters closer by taking 0.04 em off the width of each, so the last one juts out of the text's box. A limit of
 * lines cuts what does: without this margin it would shave that letter.
 */
const canShowEdge = Platform.OS === 'web' && globalThis.CSS?.supports('overflow-clip-margin', '1px');
const lines = { overflow: 'clip', overflowClipMargin: '0.08em' } as object;
// In a row a text becomes narrower than its longest word only where it hides what juts out.
const oneLine = { ...lines, minWidth: 0 };

function getLimitStyle(numberOfLines?: number): object | undefined {
  if (!canShowEdge || !numberOfLines) return undefined;
  return numberOfLines === 1 ? oneLine : lines;
}

const WIFI = /(wi-)(fi)/i;

/** No line ends after the hyphen of "Wi-Fi". */
function keepTogether(text: string): ReactNode {
  const [before, wi, fi, ...after] = text.split(WIFI);
  if (!wi || !fi) return text;
  const rest = keepTogether(after.join(''));
  if (Platform.OS !== 'web') return `${before}${wi}\u2060${fi}${rest}`;
  // As text the sign would also reach what people copy and search for.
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
 * How the app writes capitals itself, where the system would write others: not every language has them in more than a text's first
 * word, and iPhones make small letters of all the rest, as in "Torvel Minioven".
 */
function findCapitals() {
  if (!hasTitleCase()) return capitalize;
  return Platform.OS === 'ios' ? capitalizeWords : undefined;
}

/** A pressable text is a link, to a screen reader and to a keyboard, which browsers leave to the page. */
function Link({ onPress, ...rest }: TextProps) {
  const { counts } = usePressJudge();
  const press = (event: GestureResponderEvent) => counts(event.nativeEvent) && onPress?.(event);
  const onKeyDown = (event: { key: string }) => event.key === 'Enter' && press(event as never);
  return <Text role="link" {...(Platform.OS === 'web' && { onKeyDown })} {...rest} onPress={press} />;
}
