import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { Typography } from '@/ui/design/theme/Typography';

/** What went wrong, above the buttons of an oven's step. */
export function ErrorLine({ text }: { text?: string }) {
  useSpokenMessage(text);
  if (!text) return null;
  return (
    <Typography role="alert" variant="caption1" color="textDestructionPrimary" textAlign="center">
      {text}
    </Typography>
  );
}
