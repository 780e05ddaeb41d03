/*
 * Shows a status that is either a text or a finished view. A text is centred in the given
 * typography, while a React element is returned unchanged, so colour, press handler and typography
 * don't affect it.
 */
import { isValidElement, memo, type ReactElement } from 'react';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

/** A text or a view about the state of a cook. */
interface StatusTextProps {
  /**
   * ProbeStatusCard tests this before rendering, since undefined would still produce an empty
   * Typography.
   */
  value: string | ReactElement | undefined;
  color: ColorName;
  onPress?: () => void;
}

interface Props {
  textProps: StatusTextProps;
  typographyProps: Pick<TypographyProps, 'variant' | 'mode'>;
}

export const StatusText = memo(function StatusText({ textProps, typographyProps }: Props) {
  const { value, color, onPress } = textProps;
  if (isValidElement(value)) return value;
  return (
    <Typography {...typographyProps} color={color} textAlign="center" onPress={onPress}>
      {value}
    </Typography>
  );
});
