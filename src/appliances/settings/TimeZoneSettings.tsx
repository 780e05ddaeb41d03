/*
 * Offers a fixed list of time zones as radio buttons and passes the chosen offset to
 * `useDeviceSystem`.
 */
import { getTimeZoneName, useDeviceSystem } from '@/devices/settings/useDeviceSystem';
import { useTranslation } from '@/i18n/useTranslation';
import { RadioButton } from '@/ui/shared/RadioButton';
import { SettingRow, SettingsPage, type SettingsProps } from './SettingsPage';

/** Time zones from the Atlantic to the Pacific, in hours behind UTC. */
const ZONES = [3.5, 4, 5, 6, 7, 8, 9, 10];

/** Sets the time zone of an oven's clock. */
export function TimeZoneSettings({ route }: SettingsProps) {
  const { deviceId } = route.params;
  const { t } = useTranslation('screens', { keyPrefix: 'timeZoneSettings' });
  const { timeZone, toggleTimeZone } = useDeviceSystem(deviceId);
  return (
    <SettingsPage deviceId={deviceId} title={t('title')} role="radiogroup">
      {ZONES.map((hours) => {
        // `ZONES` counts hours behind UTC, while the setting uses signed offsets, hence the minus
        // sign: 3.5 becomes -3.5 and 5 becomes -5. The name, the choice and the comparison must
        // use the same sign. If the stored offset isn't in the list, no button is selected.
        const name = getTimeZoneName('full', -hours);
        const choose = () => toggleTimeZone(-hours);
        return (
          <SettingRow key={hours} title={name}>
            <RadioButton isSelected={timeZone === -hours} onPress={choose} aria-label={name} />
          </SettingRow>
        );
      })}
    </SettingsPage>
  );
}
