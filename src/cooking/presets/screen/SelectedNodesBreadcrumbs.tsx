import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { Icon } from '@/ui/design/controls/Icon';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

interface Props {
  selectedNodes: readonly CalculatorAppTree[];
  /** Title of the section from which the user chooses next. */
  currentSection?: string;
  /** Whether to show that the foods have different donenesses. */
  hasMultiDonenessText?: boolean;
  /** Called with the path of a choice that the user reverts. */
  onTagPress: (path: string) => void;
}

/** Shows the choices on the way through the preset tree. Pressing a choice reverts it, together with all later ones. */
export const SelectedNodesBreadcrumbs = memo(function SelectedNodesBreadcrumbs({
  selectedNodes,
  currentSection,
  hasMultiDonenessText = false,
  onTagPress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles();
  const last = selectedNodes.length - 1;
  return (
    <View style={styles.row}>
      {selectedNodes.map(({ node_id: id, path = '', name, data }, index) => (
        <View key={path || id} style={styles.choice}>
          <PressableOpacity
            activeOpacity={PRESSED_OPACITY}
            hitSlop={HIT_SLOP}
            onPress={() => onTagPress(path)}
            style={styles.choice}
          >
            {data?.device_category_id ? <Icon name="Torvel" size={16} /> : null}
            <Typography variant="subheadline" style={styles.text}>
              {hasMultiDonenessText && index === last ? t('multipleDoneness') : name}
            </Typography>
          </PressableOpacity>
          {index < last || currentSection ? <Icon name="forward" size={12} /> : null}
        </View>
      ))}
      {currentSection ? (
        // Use the colour for secondary texts. The one for disabled texts would be too faint to read.
        <Typography variant="subheadline" color="textSecondary">
          {currentSection}
        </Typography>
      ) : null}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
  },
  choice: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  text: { flexShrink: 1 },
}));
