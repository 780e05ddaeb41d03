import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  isChecked: boolean;
  onPress?: () => void;
}

export function DontShowAgain({ isChecked, onPress }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'infoModal' });
  const styles = useStyles();
  return (
    <PressableOpacity
      role="checkbox"
      aria-checked={isChecked}
      hitSlop={12}
      onPress={onPress}
      style={styles.row}
    >
      <Icon name={isChecked ? 'checkOnSquare' : 'checkOffSquare'} size={16} />
      <Typography variant="headline" mode="regular" color="textPrimary" style={styles.text}>
        {t('dontShow')}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.s },
  text: { flexShrink: 1 },
}));
