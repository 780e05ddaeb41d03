/*
 * Lists the time zone, daylight saving, 24-hour and temperature unit settings of an oven. The
 * values and the handlers that change them come from one `useDeviceSystem` call, so this screen
 * holds no state of its own. The time zone is only displayed here, and a press on its row opens a
 * separate screen to change it. Without a connection the controls are all disabled.
 */
import { View } from 'react-native';
import { useDeviceSystem } from '@/devices/settings/useDeviceSystem';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useDevice } from '@/state/device/useDevice';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { OnOffButton } from '@/ui/shared/buttons/OnOffButton';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import { SettingRow, SettingsPage, type SettingsProps } from './SettingsPage';

/** Settings for an oven's clock and its temperature unit. */
export function ClockTempSettings({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'clockTempSettings' });
  // The unit names are in the `common` texts, under the keys '0' and '1'. `settings.tempUnit` is
  // used as an index into these options, so their order must match the stored value: 0 selects the
  // text of '0'.
  const { t: tUnit } = useTranslation('common', { keyPrefix: 'temperatureUnit' });
  const navigation = useAppNavigation();
  const { isConnected } = useDevice({ deviceId });
  const settings = useDeviceSystem(deviceId);
  const styles = useStyles();
  const disabled = !isConnected;
  // `SettingRow` takes no style, so the time zone row gets a `View` of its own to be dimmed. When
  // connected, `disabled && styles.disabled` is false, which React Native ignores as a style.
  return (
    <SettingsPage deviceId={deviceId} title={t('title')}>
      <View style={disabled && styles.disabled}>
        <SettingRow
          title={t('selectTimeZone')}
          rightText={settings.timeZoneShort}
          hasArrow={true}
          disabled={disabled}
          onPress={() => navigation.navigate(SCREENS.TIME_ZONE_SETTINGS, { deviceId })}
        />
      </View>
      <SettingRow title={t('daylightSavings')}>
        <OnOffButton
          label={t('daylightSavings')}
          isOn={settings.autoDst}
          disabled={disabled}
          onPress={settings.toggleAutoDst}
        />
      </SettingRow>
      <SettingRow title={t('24hourTime')}>
        <OnOffButton
          label={t('24hourTime')}
          isOn={settings.use24HourTimeNotation}
          disabled={disabled}
          onPress={settings.toggleUse24HourTimeNotation}
        />
      </SettingRow>
      <SettingRow title={t('temperature')} isWide={true}>
        <View style={[styles.units, disabled && styles.disabled]}>
          <SegmentedControls
            size="small"
            options={[tUnit('0'), tUnit('1')]}
            selectedIndex={settings.tempUnit}
            backgroundColor="surfacePrimaryBackground"
            selectedColor="textPrimary"
            selectedTextColor="textTertiary"
            disabled={disabled}
            onChange={settings.tempUnitOnChange}
            accessibilityLabel={t('temperature')}
          />
        </View>
      </SettingRow>
    </SettingsPage>
  );
}

/**
 * The fixed width belongs to the box around the unit control, so its size doesn't depend on the
 * length of the translated names.
 */
const useStyles = makeStyles(() => ({ disabled: { opacity: 0.5 }, units: { width: 140 } }));
