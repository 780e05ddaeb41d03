import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';

interface Props extends Omit<TypographyProps, 'role' | 'children'> {
  /** The message. If it is undefined or empty, nothing is rendered. */
  children: string | undefined;
}

/**
 * An error or an urgent message. Screen readers announce it as soon as it appears. On iPhones, the role `alert` isn't
 * enough for that, so code announces the message, too.
 */
export function AlertText({ children, ...rest }: Props) {
  useAnnounceMessage(children);
  if (!children) return null;
  return (
    <Typography role="alert" aria-live="assertive" {...rest}>
      {children}
    </Typography>
  );
}
