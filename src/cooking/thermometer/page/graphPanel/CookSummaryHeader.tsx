/*
 * Draws the heading of the cook summary and, if wanted, a round button that switches between one
 * sensor and several. It keeps no state of its own: a press calls onToggleMultiSensor, and the new
 * look arrives with the next isMultiSensorOpen from the parent.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/**
 * Width and height of the button, and the least height of the row, which therefore doesn't shrink
 * to the title when the button is hidden. Half of it, 24, makes the button a circle.
 */
const BUTTON_SIZE = 48;

interface Props {
  /**
   * Sets the icon's colour, the button's background and the expanded state told to screen readers,
   * so these three can't disagree.
   */
  isMultiSensorOpen: boolean;
  onToggleMultiSensor: () => void;
  /** Whether there are several sensors to show. */
  showRadarButton?: boolean;
}

export const CookSummaryHeader = memo(function CookSummaryHeader({
  isMultiSensorOpen,
  onToggleMultiSensor,
  showRadarButton = true,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const styles = useStyles({ isMultiSensorOpen });
  return (
    <View style={styles.row}>
      <Typography role="heading" aria-level={2} variant="title3" style={styles.title}>
        {t('cookSummary')}
      </Typography>
      {showRadarButton && (
        <PressableOpacity
          aria-label={t('sensors')}
          aria-expanded={isMultiSensorOpen}
          onPress={onToggleMultiSensor}
          style={styles.button}
        >
          <Icon name="radar" size={24} color={isMultiSensorOpen ? 'surfaceAccent' : 'surfaceSecondary'} />
        </PressableOpacity>
      )}
    </View>
  );
});

/**
 * The title may shrink, so a long translation wraps instead of pushing the button out of the row.
 */
const useStyles = makeStyles(
  ({ colors, spacing }, { isMultiSensorOpen }: { isMultiSensorOpen: boolean }) => ({
    row: {
      minHeight: BUTTON_SIZE,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.s,
      paddingHorizontal: spacing.sm,
      paddingTop: spacing.s,
    },
    title: { flexShrink: 1 },
    button: {
      width: BUTTON_SIZE,
      height: BUTTON_SIZE,
      borderRadius: BUTTON_SIZE / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: isMultiSensorOpen ? colors.surfaceAccentSecondary : undefined,
    },
  }),
);
