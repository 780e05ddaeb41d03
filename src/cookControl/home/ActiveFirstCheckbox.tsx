/*
 * Shows a strip with a checkbox that reads and writes one setting in the device state. A press
 * stores the opposite of the shown value, and the check mark then follows the store, as the
 * component keeps no state of its own. The parent decides how long the strip is there; it slides
 * in when mounted and out when removed.
 */
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { showActiveApplianceCardsFirstSelector } from '@/state/device/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Checkbox for showing appliances with a cook first. Appears for a moment after the user has changed the order. */
export function ActiveFirstCheckbox() {
  const { t } = useTranslation('screens', { keyPrefix: 'cookControl' });
  const styles = useStyles();
  const isOn = useAppSelector(showActiveApplianceCardsFirstSelector);
  const { setShowActiveApplianceCardsFirst } = useSliceActions('Device');

  function toggle() {
    setShowActiveApplianceCardsFirst(!isOn);
    // `isOn` still holds the value from before the press, so an `isOn` of true is logged as
    // "unchecked".
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.show_active_appliances_first_checkbox,
      component_content: isOn ? 'unchecked' : 'checked',
      feature_code: 'cook_control',
    });
  }
  return (
    <Animated.View entering={SlideInDown} exiting={SlideOutDown} style={styles.place}>
      <PressableOpacity role="checkbox" aria-checked={isOn} onPress={toggle} style={styles.strip}>
        <Icon name={isOn ? 'checkOnSquare' : 'checkOffSquare'} size={16} color="textPrimary" />
        <Typography variant="body" color="textPrimary" style={styles.label}>
          {t('showActiveAppliancesFirst')}
        </Typography>
      </PressableOpacity>
    </Animated.View>
  );
}

/**
 * The strip lies over the bottom of the page, so the cards don't move when it comes and goes. It
 * has a minimum height instead of a fixed one, and its label can shrink, which leaves room for
 * long or enlarged texts.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  place: { position: 'absolute', right: 0, bottom: 0, left: 0 },
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.s,
    minHeight: spacing.xl,
    padding: spacing.s,
    backgroundColor: colors.surfaceSecondaryCard,
    borderTopWidth: 0.5,
    borderTopColor: colors.borderPrimary,
  },
  label: { flexShrink: 1 },
}));
