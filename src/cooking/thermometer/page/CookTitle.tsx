import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { typography } from '@/ui/design/tokens/typography';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { StatusText } from './StatusText';
import type { ThermometerCookPresentation } from './useThermometerActiveCook';

/** Largest first. */
const sizes = ['xLargeNumber', 'largeNumber', 'largeTitle', 'title1', 'title2'] as const;
type Size = (typeof sizes)[number];

/** Of a letter, as a part of the font's size. */
const LETTER_WIDTH = 0.5;

interface Place {
  text: string;
  /** The size that the text has where there is room. */
  wanted: Size;
  growth: number;
  width: number;
}

/** The largest size that doesn't break the longest word. */
function fitTitle({ text, wanted, growth, width }: Place): Size {
  const longest = Math.max(...text.split(' ').map((word) => word.length));
  const room = width / (longest * LETTER_WIDTH * growth);
  const smaller = sizes.slice(sizes.indexOf(wanted));
  return smaller.find((size) => typography[size].medium.fontSize <= room) ?? 'title2';
}

/** What is read from across the kitchen: the temperature, or what there is to do. */
export function CookTitle({ title }: Pick<ThermometerCookPresentation, 'title'>) {
  const { spacing } = useTheme();
  const { deviceWidth } = useDimensions();
  const variant = fitTitle({
    text: title.value,
    wanted: title.variant,
    growth: useTextGrowth(),
    width: deviceWidth - 2 * spacing.sm,
  });
  return <StatusText textProps={title} typographyProps={{ variant, mode: 'medium' }} />;
}
