import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

export interface PillCardProps {
  title: string;
  icon?: IconName;
  onPress?: () => void;
}

export function PillCard({ title, icon, onPress }: PillCardProps) {
  const styles = useStyles();
  return (
    <PressableOpacity onPress={onPress} style={styles.pill}>
      {icon && <Icon name={icon} />}
      <Typography variant="headline" color="textSecondary" style={styles.title}>
        {title}
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.s,
    minHeight: spacing.xl,
    paddingVertical: spacing.xs,
    paddingHorizontal: spacing.sm,
    borderRadius: 100,
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.surfacePrimaryCard,
  },
  title: { flexShrink: 1 },
}));
