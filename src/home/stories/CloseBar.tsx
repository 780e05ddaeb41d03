import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { textShadow } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  onClose: () => void;
  title?: string;
}

const ICON_SIZE = 24;

export function CloseBar({ onClose, title }: Props) {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  return (
    <View style={styles.row}>
      <DeprecatedIconButton
        iconName="close"
        size={ICON_SIZE}
        color="text"
        accessibilityLabel={getAccessibleName('close')}
        onPress={onClose}
      />
      <Typography
        role={title ? 'heading' : undefined}
        variant="subhead1"
        color="text"
        textAlign="center"
        style={styles.title}
      >
        {title}
      </Typography>
      <View style={styles.counterpart} />
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  row: { minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  title: {
    flex: 1,
    ...textShadow(colors.dropShadow),
  },
  counterpart: { width: ICON_SIZE },
}));
