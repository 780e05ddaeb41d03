import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

/** One line, which shrinks to the width that it has. */
export const FittingText = (props: TypographyProps) => (
  <Typography {...props} numberOfLines={1} adjustsFontSizeToFit={true} />
);
