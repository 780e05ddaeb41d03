import type { TextStyle } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Width of the longest time text. */
const BOX_WIDTH = 64;

/** Centres a time horizontally on its position. */
export const getTimeLabelStyle = (x: number, growth: number) => {
  const width = BOX_WIDTH * growth;
  return { position: 'absolute', width, left: x - width / 2, textAlign: 'center' } as const;
};

interface Props {
  disabled?: boolean;
  style?: TextStyle;
  text: string;
}

export function AxisLabel({ disabled = false, style, text }: Props) {
  const styles = useStyles({ disabled });
  return <Typography style={[styles.label, style]}>{text}</Typography>;
}

const useStyles = makeStyles(({ colors, typography }, { disabled }: { disabled: boolean }) => ({
  label: {
    ...typography.caption2.regular,
    fontSize: 10,
    lineHeight: 12,
    // Opaque, because fainter labels of this size can't be read.
    color: disabled ? colors.surfacePrimaryBackground : colors.textSecondary,
  },
}));
