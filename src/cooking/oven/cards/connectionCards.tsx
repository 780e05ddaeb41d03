/*
 * Provides the alerts for the problems that keep an oven from being used, each with its own
 * reaction to a press. Missing internet and a lost connection open an info drawer, an oven error
 * opens the error drawer that matches its code, and the Wi-Fi offer connects at once. Both ways to
 * connect go through the `connect` action of the device slice, with different payloads.
 */
import { View } from 'react-native';
import { OPERATING_ERROR } from '@/base/catalogue/cookerCodes';
import { DeviceError } from '@/base/catalogue/ovenStates';
import { showErrorDrawer } from '@/devices/alerts/cookErrors/errorDrawerConfig';
import { ErrorTypeEnum } from '@/devices/alerts/cookErrors/errorTypes';
import { useErrorDrawerConfig } from '@/devices/alerts/cookErrors/useErrorDrawerConfig';
import { Trans } from '@/i18n/Trans';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceDeviceErrorSelector, modelNumberSelector } from '@/state/device/selectors';
import { Alert } from '@/ui/design/controls/Alert';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface OfOven {
  deviceId: string;
}

/**
 * Shared look of the info drawers. `as const` keeps the literal types, so the names aren't widened
 * to `string`.
 */
const caution = {
  heroIcon: 'caution',
  heroIconColor: 'surfaceDestructiveSecondary',
  iconSize: 'medium',
} as const;

export function OvenNoInternetStatusCard() {
  const { t } = useTranslation('components', { keyPrefix: 'noInternetStatus' });
  // Only explains the problem; its button closes the drawer and does nothing else.
  const explain = () =>
    modalPortal.show('InfoDrawer', {
      ...caution,
      title: t('title'),
      bodyText: t('description'),
      buttons: [{ children: t('button'), variant: 'secondary', closeOnPress: true }],
    });
  return <Alert variant="warning" title={t('title')} onPress={explain} />;
}

/**
 * `title` is a translation key. The other two fields select the content of the error drawer and
 * may be missing.
 */
interface Failure {
  title: 'overheating' | 'sensorFailure' | 'heaterFailure' | 'failure';
  errorType?: ErrorTypeEnum;
  operatingError?: number;
}

/**
 * Keyed by the oven's error code. The value type includes `undefined`, so a lookup has to handle
 * codes without an entry.
 */
const failures: Readonly<Record<number, Failure | undefined>> = {
  [DeviceError.OVERHEAT]: {
    title: 'overheating',
    errorType: ErrorTypeEnum.CookingStoppedOverheat,
    operatingError: OPERATING_ERROR.OVERHEAT,
  },
  [DeviceError.TEMP_SENSOR_FAILURE]: {
    title: 'sensorFailure',
    errorType: ErrorTypeEnum.TempSensorFailure,
  },
  [DeviceError.HEATER_FAILURE]: {
    title: 'heaterFailure',
    errorType: ErrorTypeEnum.CookingStoppedHeaterFail,
    operatingError: OPERATING_ERROR.HEATER_FAIL,
  },
};
/** Text for unknown errors, which also keep the oven from starting. */
const unknownFailure: Failure = { title: 'failure' };

export function OvenErrorStatusCard({ deviceId }: OfOven) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenErrorStatus' });
  const error = useAppSelector((state) => deviceDeviceErrorSelector(state, { deviceId }));
  // A missing code is looked up as `DeviceError.NONE`. That has no entry either, so the card then
  // shows the general failure.
  const { title, errorType, operatingError } = failures[error ?? DeviceError.NONE] ?? unknownFailure;
  // Called even if the failure has no `errorType`, because hooks must run in each render.
  const drawer = useErrorDrawerConfig({ errorType, processProps: { operatingError } });
  // Without a drawer for this error, the alert gets no handler and only shows its title.
  return <Alert variant="error" title={t(title)} onPress={drawer && (() => showErrorDrawer(drawer))} />;
}

/** Offers to set up Wi-Fi for an oven that was added without it. */
export function OvenSetupWifiCard({ deviceId, onClose }: OfOven & { onClose: () => void }) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenSetupWifi' });
  const { connect } = useSliceActions('Device');
  const getAccessibleName = useAccessibilityNames();
  return (
    <Alert
      variant="warning"
      icon="wifiOn"
      title={t('title')}
      onPress={() => connect({ deviceId })}
      rightIcon={{ name: 'closeX', size: 16 }}
      rightIconLabel={getAccessibleName('close')}
      onRightIconPress={onClose}
    />
  );
}

export function OvenDisconnectedStatusCard({ deviceId }: OfOven) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenNotConnectedStatus' });
  const { connect } = useSliceActions('Device');
  // Sent along when reconnecting, in addition to the oven's id.
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));

  // `reconnect` can be used before its declaration because function declarations are hoisted. It
  // runs only after a press, when `modalID` has its value.
  function explain() {
    const { modalID } = modalPortal.show('InfoDrawer', {
      ...caution,
      title: t('title'),
      bodyComponent: <Advice onReconnect={reconnect} />,
      buttons: [{ children: t('button'), variant: 'secondary', closeOnPress: true, onPress: reconnect }],
    });
    function reconnect() {
      // The link in the text doesn't close the drawer by itself as the button does with
      // `closeOnPress`, so the handler hides it for both.
      dialogs.hide(modalID);
      connect({ deviceId, modelNumber, isReconnect: true });
    }
  }
  return <Alert variant="warning" title={t('title')} onPress={explain} />;
}

/**
 * The translated steps contain a placeholder that `Trans` fills with the pressable text. This
 * makes the words for the network a link within the sentence.
 */
function Advice({ onReconnect }: { onReconnect: () => void }) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenNotConnectedStatus' });
  const styles = useStyles();
  return (
    <View style={styles.advice}>
      <Typography variant="headline" textAlign="center">
        {t('description')}
      </Typography>
      <Typography variant="headline" textAlign="left">
        <Trans
          t={t}
          i18nKey="steps"
          components={[<Typography key="network" color="textAccent" onPress={onReconnect} />]}
        />
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ advice: { gap: spacing.sm } }));
