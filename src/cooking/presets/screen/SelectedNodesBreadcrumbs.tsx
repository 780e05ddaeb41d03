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
  /** The title of what is chosen next. */
  currentSection?: string;
  /** The foods differ in the last choice. */
  hasMultiDonenessText?: boolean;
  /** Told the path of the choice that is to be taken back. */
  onTagPress: (path: string) => void;
}

/** The way through the preset tree. A press on a choice takes it back, with all that followed. */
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
        // The disabled colour is too faint to be read.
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
