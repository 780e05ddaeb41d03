import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { typography } from '@/ui/design/tokens/typography';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { StatusText } from './StatusText';
import type { ThermometerCookPresentation } from './useThermometerActiveCook';

/** Largest first. */
const sizes = ['xLargeNumber', 'largeNumber', 'largeTitle', 'title1', 'title2'] as const;
type Size = (typeof sizes)[number];

/** Width of a letter, relative to the font size. */
const LETTER_WIDTH = 0.5;

interface Place {
  text: string;
  /** Size of the text if there is enough room. */
  preferredSize: Size;
  growth: number;
  width: number;
}

/** The largest size at which the longest word fits in a line. */
function fitTitle({ text, preferredSize, growth, width }: Place): Size {
  const longest = Math.max(...text.split(' ').map((word) => word.length));
  const room = width / (longest * LETTER_WIDTH * growth);
  const smaller = sizes.slice(sizes.indexOf(preferredSize));
  return smaller.find((size) => typography[size].medium.fontSize <= room) ?? 'title2';
}

/**
 * Title of a cook's page: the temperature, or what the user must do. The text is large enough to be read from a
 * distance.
 */
export function CookTitle({ title }: Pick<ThermometerCookPresentation, 'title'>) {
  const { spacing } = useTheme();
  const { deviceWidth } = useDimensions();
  const variant = fitTitle({
    text: title.value,
    preferredSize: title.variant,
    growth: useTextScale(),
    width: deviceWidth - 2 * spacing.sm,
  });
  return <StatusText textProps={title} typographyProps={{ variant, mode: 'medium' }} />;
}
