/*
 * Shows the removal temperature, the resting timer and the ambient alerts as rows, each with its
 * value or a prompt to set one. A press opens a dialog, which returns the new value and whether it
 * is meant for all foods; the callbacks of `useResultsCard` then store it. The rows keep no copy
 * and change when new settings arrive as props. The dialogs get the stored temperatures as they
 * are, and only the text of the removal row is converted here.
 */
import { StyleSheet, View } from 'react-native';
import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import { AmbientRange } from '@/cooking/setup/AmbientRange';
import { useTranslation } from '@/i18n/useTranslation';
import type { ThermometerPresetSettings } from '@/state/calculator/types';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { ListItem } from '@/ui/design/controls/ListItem';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import type { MultiPresetResult } from '../../multiPresets';
import type { SettingUpdate, useResultsCard } from './useResultsCard';

/**
 * The type is taken from the hook itself, so a change to its signature shows up here as a type
 * error.
 */
interface Props extends Pick<ReturnType<typeof useResultsCard>, 'getApplyAllText'> {
  cookSettings: ThermometerPresetSettings;
  ambientAlerts: NonNullable<MultiPresetResult['additionalSettings']>['ambientAlerts'];
  updateSettings: (update: SettingUpdate) => void;
  handleChangeAmbientTemp: (range: RangeSelectorModalValue, applyToAll: boolean) => void;
  handleOpenSettingsEdit: (openSettings: () => void) => void;
}

/** Shows the settings of a food's cook other than its target temperature. */
export function Settings({
  cookSettings: { target_temp: targetTemp = 0, remove_temp: removeTemp, rest_time: restTime },
  ambientAlerts: { above, below } = {},
  getApplyAllText,
  updateSettings,
  handleChangeAmbientTemp,
  handleOpenSettingsEdit,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const { toDisplayValue } = useTemperatureConverter();

  // A stored 0 means that nothing is set, so the dialog gets undefined rather than a start value
  // of 0. The target is passed along with the limits of the thermometer, as the removal
  // temperature belongs at or below it.
  function openRemoveTemp() {
    const { min, max } = THERMOMETER_TEMPERATURE_RANGE;
    modalPortal.show('RemoveFromHeatSelectorModal', {
      initialValue: removeTemp || undefined,
      min,
      max,
      targetTemp,
      checkboxText: getApplyAllText('remove_temp'),
      // An undefined `value` is turned into 0 by `updateSettings`. The row treats 0 as unset and
      // shows the prompt again.
      onValueSet: (value, applyToAll) => updateSettings({ key: 'remove_temp', value, applyToAll }),
    });
  }
  // Opens directly from its row, as the ambient alerts do. Only the removal temperature goes
  // through `handleOpenSettingsEdit`.
  const openRestTime = () =>
    modalPortal.show('RestTimeSelectorModal', {
      initialValue: restTime || undefined,
      checkboxText: getApplyAllText('rest_time'),
      onValueSet: (value, applyToAll) => updateSettings({ key: 'rest_time', value, applyToAll }),
    });
  // The lower limit is the dialog's bottom value and the upper limit its top value: `below` 200
  // and `above` 250 open as 200 to 250. `handleChangeAmbientTemp` maps them back, so both places
  // must agree.
  const openAmbientAlerts = () =>
    modalPortal.show('AmbientAlertsSelectorModal', {
      initialBottomValue: below,
      initialTopValue: above,
      checkboxText: getApplyAllText('ambient_alert'),
      onValueSet: handleChangeAmbientTemp,
    });

  // One limit is enough to show the range: `above` 250 without `below` counts as set. If both are
  // missing or 0, the row shows the prompt.
  const hasRange = !!(above || below);
  return (
    <View>
      <ListItem
        title={t('removeTemp')}
        rightText={removeTemp ? `${toDisplayValue(removeTemp)}°` : t('set')}
        hasArrow={true}
        onPress={() => handleOpenSettingsEdit(openRemoveTemp)}
      />
      <ListItem
        title={t('restingTimer')}
        rightText={restTime ? t('timeValue', { time: restTime }) : t('set')}
        hasArrow={true}
        onPress={openRestTime}
      />
      <ListItem
        title={t('ambientAlerts')}
        numberOfLines={3}
        rightText={hasRange ? undefined : t('set')}
        rightComponent={
          hasRange ? (
            <View style={styles.range}>
              <AmbientRange bottom={below} top={above} />
            </View>
          ) : undefined
        }
        hasControls={false}
        hasArrow={true}
        onPress={openAmbientAlerts}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // With large texts, the two temperatures are shown one below the other, so that the title stays readable.
  range: { flexShrink: 1, maxWidth: '40%' },
});
