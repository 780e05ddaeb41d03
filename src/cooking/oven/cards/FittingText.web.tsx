/*
 * Measures a line of text after each layout and writes a smaller font size straight to the element
 * if the line is too wide. This needs no second render, and an observer repeats it when the
 * parent's size changes.
 */
import { useLayoutEffect, useRef } from 'react';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { getFontStyles } from '@/ui/design/theme/fontStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

/** A line of text that shrinks to fit its width. Browsers don't support this themselves. */
export function FittingText(props: TypographyProps) {
  const { children, variant = 'body', mode } = props;
  const text = useRef(null);
  const growth = useTextScale();
  const { fontSize = 0, letterSpacing = 0 } = getFontStyles({ theme: useTheme(), variant, mode });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the width depends on the text
  useLayoutEffect(() => {
    const element = text.current as HTMLElement | null;
    if (!element?.parentElement) return;
    const draw = (scale: number) => {
      element.style.fontSize = `${fontSize * scale}px`;
      element.style.letterSpacing = `${letterSpacing * scale}px`;
    };
    const adjust = () => {
      // Start from the full size, because otherwise a text that was shrunk before could never grow
      // again.
      draw(growth);
      const { clientWidth, scrollWidth } = element;
      // With a growth of 1, 200 px of space and 250 px of text, the scale is 0.98 × 200 / 250 =
      // 0.784.
      if (scrollWidth > clientWidth) draw((0.98 * growth * clientWidth) / scrollWidth);
    };
    adjust();
    const observer = new ResizeObserver(adjust);
    observer.observe(element.parentElement);
    return () => observer.disconnect();
  }, [children, fontSize, letterSpacing, growth]);
  return <Typography {...props} ref={text} numberOfLines={1} />;
}
