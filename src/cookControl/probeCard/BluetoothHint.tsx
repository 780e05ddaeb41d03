import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { PermissionEnum } from '@/state/app/bluetoothRequirements';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

/** What the phone's Bluetooth lacks to show a probe's temperature, with the way to it. */
export function BluetoothHint({ permission }: { permission: PermissionEnum }) {
  const { t } = useTranslation('components', { keyPrefix: 'probeDisplayCard' });
  const { screenType } = useTheme().deviceInfo;
  const { turnOnBt } = useSliceActions('Bluetooth');
  const { turnOnAndroidBluetoothRequirements } = useSliceActions('App');
  const isOff = permission === PermissionEnum.Bluetooth;
  const turnOn = () => (isOff ? turnOnBt() : turnOnAndroidBluetoothRequirements());
  return (
    <Typography variant="footnote" color="textSecondary" style={{ flexShrink: 1 }}>
      <Trans
        t={t}
        i18nKey={isOff ? 'turnOnBluetooth' : 'grantBluetoothPermission'}
        values={{ screenType }}
        components={[<Typography key="link" color="textAccent" onPress={turnOn} />]}
      />
    </Typography>
  );
}
