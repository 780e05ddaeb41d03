import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Fade } from '@/ui/shared/Fade';
import { AmbientSettingsItem, SettingsItem } from './SettingsItem';
import type { useManualSetup } from './useManualSetup';

interface Props {
  setup: ReturnType<typeof useManualSetup>;
  /** Whether two settings don't fit in one row. */
  isNarrow: boolean;
}

/** Settings of a manual cook, except for the target temperature. */
export function ManualSettings({ setup, isNarrow }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles({ isNarrow });
  const { removeTemp, restTime } = setup;
  return (
    <Fade style={styles.settings}>
      <View style={styles.row}>
        <SettingsItem
          overline={t('removeFromHeat')}
          value={removeTemp && `${toDisplayValue(removeTemp)}°`}
          onPress={setup.selectRemoval}
        />
        <SettingsItem
          overline={t('restingTimer')}
          value={restTime && t('common:cookTime', { val: restTime, style: 'short', stripCommas: true })}
          onPress={setup.selectRest}
        />
      </View>
      <View style={styles.row}>
        <AmbientSettingsItem value={setup.ambientAlertsTemp} onPress={setup.selectAmbientAlerts} />
        <SettingsItem
          overline={t('flipNotification')}
          value={t(setup.hasFlipNotification ? 'on' : 'off')}
          onPress={setup.toggleFlip}
        />
      </View>
    </Fade>
  );
}

const useStyles = makeStyles(({ spacing }, { isNarrow }: { isNarrow: boolean }) => ({
  settings: { gap: spacing.sm, paddingHorizontal: spacing.sm, paddingTop: spacing.sm },
  row: { flexDirection: isNarrow ? 'column' : 'row', gap: spacing.sm },
}));
