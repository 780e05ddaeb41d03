import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

/** A line of text that shrinks to fit its width. */
export const FittingText = (props: TypographyProps) => (
  <Typography {...props} numberOfLines={1} adjustsFontSizeToFit={true} />
);
