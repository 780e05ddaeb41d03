import { memo, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { OPERATING_STATE, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { deviceIsStop, getCookerWarning } from '@/base/catalogue/cookerStatus';
import { hasCookButtons, isAboutRemovedAppliance } from '@/devices/alerts/queue/alertTable';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { probeIsActiveSelector } from '@/state/device/probeSelectors';
import { isReachableSelector } from '@/state/device/reachability';
import {
  deviceSelector,
  distinctNameSelector,
  isDeviceRunningSelector,
  operatingErrorSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { errorShowKey, errors } from '@/state/globalError/selectors';
import { getCookOwner } from '@/state/process/cookOwner';
import { processSessionIdSelector } from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const UNLINK_WARNING = 'gc_unlink_warning';
const PROBE_DISCONNECTED = `ow_${OPERATING_WARNING.SENSOR_LOST_COMM}`;
const CONNECTION_ALERTS = [
  'device_not_available_smart_cooker',
  'device_not_available_thermometer',
  'phone_offline',
  'phone_offline_at_end',
];
const { LID_OFF, LID_ON, LID_LOCKED, LID_NOT_LOCKED } = OPERATING_WARNING;
const LID_WARNINGS = [LID_OFF, LID_ON, LID_LOCKED, LID_NOT_LOCKED].map((warning) => `ow_${warning}`);

/** Shows the next alert of the queue. */
export const GlobalErrorDrawer = memo(function GlobalErrorDrawer() {
  const { t } = useTranslation('components', { keyPrefix: 'probeStrengthSignal' });
  const { t: texts } = useTranslation('common', { keyPrefix: 'legacyGlobalError' });
  const { t: cookerTexts } = useTranslation('components', { keyPrefix: 'smartCookerStatus' });
  const styles = useStyles();
  const hide = useDialogHide();
  const { processButtonTap } = useSliceActions('GlobalError');
  // Keep the alert while the drawer closes. The next one may already be selected.
  const [id] = useState(useAppSelector(errorShowKey));
  const message = useAppSelector((state) => errors(state)[id]);
  const { code = '', title, content, subContent, image, params } = message ?? {};
  const probeAddress = message?.probeAddress;
  const isProbeDisconnected = code === PROBE_DISCONNECTED;
  const deviceId = message?.deviceId;
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const sessionId = useAppSelector((state) => processSessionIdSelector(state, { deviceId }));
  const mayEnd = useCanEndCook({ deviceId, sessionId });
  // Whether the cook has been ended meanwhile. The user can't resume it then, so the only button closes the drawer.
  const operatingState = useAppSelector((state) => operatingStateSelector(state, { deviceId }));
  const isOver = deviceIsStop(operatingState);
  const canRespond = (mayEnd && !isOver) || !hasCookButtons(code);

  /** Whether the cooker now has another cook. Resuming the recipe would end that cook, so the drawer warns of it. */
  const isInOtherUse = useAppSelector((state) => {
    const owner = getCookOwner(state, { deviceId, guidedId: params?.guidedId });
    return code === UNLINK_WARNING && !!owner && owner !== 'recipe';
  });
  const warningContent = isInOtherUse
    ? texts('gc_unlink_warning.message_in_use', getNamedVariantValues(name))
    : message?.warningContent;

  /**
   * Whether the alert is out of date: the appliance or the probe is connected again, the lid is fixed, or the cook
   * continues. This also applies if the user no longer has the appliance.
   */
  const isOutdated = useAppSelector((state) => {
    if (isAboutRemovedAppliance(state, { code, deviceId })) return true;
    if (isProbeDisconnected) return !!probeIsActiveSelector(state, { probeAddress });
    if (CONNECTION_ALERTS.includes(code)) return isReachableSelector(state, { deviceId });
    const warning = getCookerWarning(deviceSelector(state, { deviceId }) ?? {});
    if (warning === undefined || code === `ow_${warning}`) return false;
    // Whether the alert about a stopped cook is out of date, because the cooker runs again or has another error.
    const hasChanged =
      isDeviceRunningSelector(state, { deviceId }) || !!operatingErrorSelector(state, { deviceId });
    return LID_WARNINGS.includes(code) || (hasCookButtons(code) && hasChanged);
  });
  // If the cooker has stopped, fixing the lid isn't enough to continue. Also ask the user to press Start.
  const needsStart = LID_WARNINGS.includes(code) && operatingState === OPERATING_STATE.STOP;
  const startHint = needsStart && cookerTexts('stoppedDescription');
  const helpId = useRef('');
  useEffect(() => {
    if (!isOutdated) return;
    dialogs.hide(helpId.current);
    hide();
  }, [isOutdated, hide]);

  const troubleshoot = {
    text: t('troubleshoot'),
    color: 'text' as const,
    onPress: () => {
      if (!probeAddress) return;
      helpId.current = modalPortal.show('ProbeActionsDrawer', {
        deviceId: message.deviceId,
        probeAddress,
        initialView: 'ProbeConnectivity',
        isFromGlobalError: true,
        isTroubleShootOpen: true,
        onLeave: hide,
      }).modalID;
    },
  };
  function getButtons() {
    if (isProbeDisconnected) return [troubleshoot];
    if (!canRespond)
      return [{ text: t('portal:endCookModal.gotIt'), color: 'neutral' as const, onPress: hide }];
    return message?.buttons.map((button, index) => ({
      ...button,
      onPress: () => {
        processButtonTap({ code, index, params });
        hide();
      },
    }));
  }
  return (
    <PortalDrawer headerVariant="header3" title={title} buttons={getButtons()} overflowSize="large">
      <View style={styles.body}>
        {name && !message?.isNamed ? (
          <Typography variant="subhead1" color="text" textAlign="center">
            {name}
          </Typography>
        ) : null}
        {image ? <DeprecatedIllustration size="small" image={image} /> : null}
        {[content, subContent, startHint].map((text) =>
          text ? (
            <Typography key={text} variant="h4" color="text" textAlign="center">
              {text}
            </Typography>
          ) : null,
        )}
        {warningContent ? (
          <Typography variant="subhead1" color="textDestructiveSecondary" textAlign="center">
            {warningContent}
          </Typography>
        ) : null}
      </View>
    </PortalDrawer>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  body: { alignItems: 'center', gap: spacing.sm, paddingBottom: spacing.sm },
}));
