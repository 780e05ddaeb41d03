import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  text: string;
  isChecked: boolean;
  onPress: () => void;
}

/** Check box for an additional choice, for example whether the value also applies to other cooks. */
export function CheckboxRow({ text, isChecked, onPress }: Props) {
  const styles = useStyles();
  return (
    <PressableOpacity role="checkbox" aria-checked={isChecked} onPress={onPress} style={styles.row}>
      <Icon name={isChecked ? 'checkOnSquare' : 'checkOffSquare'} color="surfaceNeutral" />
      <Typography color="textSecondary" style={styles.text}>
        {text}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  text: { flexShrink: 1 },
}));
