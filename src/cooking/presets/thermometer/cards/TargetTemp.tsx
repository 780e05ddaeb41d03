/*
 * Shows the target temperature as a large number that opens a dialog when pressed. The stored
 * temperature goes to the dialog unchanged and is converted only for display; the new value
 * returns through `updateSettings`, for this food or for all. If there are several foods, the
 * dialog also carries a button to remove this one.
 */
import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { NavBarButton } from '@/ui/design/navBar/NavBarButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { SettingUpdate } from './useResultsCard';

interface Props {
  /** In °F. */
  targetTemp: number;
  /**
   * Undefined if there is only one food or if the foods have different targets.
   */
  applyAllText: string | undefined;
  hasRemoveOption: boolean;
  updateSettings: (update: SettingUpdate) => void;
  handleOpenSettingsEdit: (openSettings: () => void) => void;
  /** Called when the user removes the food. `modalID` is the id of the dialog to close. */
  onRemoveSession: (modalID: string) => void;
}

/** Shows the target temperature of a food without a choice of doneness. */
export function TargetTemp({
  targetTemp,
  applyAllText,
  hasRemoveOption,
  updateSettings,
  handleOpenSettingsEdit,
  onRemoveSession,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();

  function open() {
    const { min, max } = THERMOMETER_TEMPERATURE_RANGE;
    // The remove button is created before `show` has returned, when `modalID` has no value yet.
    // Its handler reads the id only on a press, by which time it is assigned.
    const { modalID } = modalPortal.show('TargetTempSelectorModal', {
      initialValue: targetTemp,
      min,
      max,
      checkboxText: applyAllText,
      hasReset: false,
      navBarRightComponent: hasRemoveOption ? (
        <NavBarButton
          text={t('removeSession')}
          color="textDestructionPrimary"
          onPress={() => onRemoveSession(modalID)}
        />
      ) : undefined,
      // A lower target can fall below the removal temperature, which `useResultsCard` then
      // corrects: with a removal at 140, changing the target from 145 to 130 also brings the
      // removal down to 130.
      onValueSet: (value, applyToAll) => updateSettings({ key: 'target_temp', value, applyToAll }),
    });
  }

  // The opener is handed over instead of being called here, so `handleOpenSettingsEdit` controls
  // when the dialog appears.
  return (
    <PressableOpacity onPress={() => handleOpenSettingsEdit(open)} style={styles.target}>
      <Typography variant="title3" color="textSecondary">
        {t('target')}
      </Typography>
      <Typography mode="medium" style={styles.number}>
        {toDisplayValue(targetTemp)}
        <Typography color="textDisabled">°</Typography>
      </Typography>
    </PressableOpacity>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  target: { alignItems: 'center', paddingVertical: spacing.s },
  number: { fontSize: 60, lineHeight: 80, letterSpacing: -2.4 },
}));
