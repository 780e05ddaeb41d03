import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

interface Props extends Omit<TypographyProps, 'role' | 'children'> {
  /** There is nothing to see without one. */
  children: string | undefined;
}

/** What went wrong, or what is urgent: screen readers say it as soon as it comes. Phones don't by its role alone. */
export function AlertText({ children, ...rest }: Props) {
  useSpokenMessage(children);
  if (!children) return null;
  return (
    <Typography role="alert" aria-live="assertive" {...rest}>
      {children}
    </Typography>
  );
}
