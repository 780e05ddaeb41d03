import { AlertText } from '@/ui/design/controls/AlertText';

/** Error message above the buttons of an oven's step. */
export const ErrorLine = ({ text }: { text?: string }) => (
  <AlertText variant="caption1" color="textDestructionPrimary" textAlign="center">
    {text}
  </AlertText>
);
