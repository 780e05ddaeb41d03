/*
 * Renders a footnote sentence with a link inside it. The one `permission` value selects both the
 * text and the action of the link, so the two can't disagree.
 */
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { PermissionEnum } from '@/state/app/bluetoothRequirements';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

/**
 * Explains what is missing before the phone can show a probe's temperature over Bluetooth, with a link that turns it
 * on.
 */
export function BluetoothHint({ permission }: { permission: PermissionEnum }) {
  const { t } = useTranslation('components', { keyPrefix: 'probeDisplayCard' });
  const { screenType } = useTheme().deviceInfo;
  const { turnOnBt } = useSliceActions('Bluetooth');
  const { turnOnAndroidBluetoothRequirements } = useSliceActions('App');
  // Any value other than `Bluetooth` counts as a missing permission. A new member of the enum
  // would therefore get the text about granting a permission and the Android action, unless it is
  // handled here.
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
