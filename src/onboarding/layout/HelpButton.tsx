import { Typography } from '@/ui/design/theme/Typography';

interface HelpButtonProps {
  infoText: string;
  buttonText: string;
  onPress: () => void;
}

/** A question, followed by a link to its answer. */
export const HelpButton = ({ infoText, buttonText, onPress }: HelpButtonProps) => (
  <Typography variant="callout" color="textPrimary" textAlign="center">
    {`${infoText} `}
    <Typography color="textAccent" onPress={onPress}>
      {buttonText}
    </Typography>
  </Typography>
);
