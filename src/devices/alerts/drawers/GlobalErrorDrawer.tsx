import { memo, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { OPERATING_STATE, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { deviceIsStop, getCookerWarning } from '@/base/catalogue/cookerStatus';
import { isAboutCook, isOfLostAppliance } from '@/devices/alerts/queue/alertTable';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { byName } from '@/i18n/byName';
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
import { processSessionIdSelector } from '@/state/process/selectors';
import { whoseCook } from '@/state/process/whose';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

const TAKEN_OUT = 'gc_unlink_warning';
const LOST_PROBE = `ow_${OPERATING_WARNING.SENSOR_LOST_COMM}`;
const LOST_APPLIANCE = [
  'device_not_available_smart_cooker',
  'device_not_available_thermometer',
  'phone_offline',
  'phone_offline_at_end',
];
const { LID_OFF, LID_ON, LID_LOCKED, LID_NOT_LOCKED } = OPERATING_WARNING;
const LID_WARNINGS = [LID_OFF, LID_ON, LID_LOCKED, LID_NOT_LOCKED].map((warning) => `ow_${warning}`);

/** The alert whose turn it is. */
export const GlobalErrorDrawer = memo(function GlobalErrorDrawer() {
  const { t } = useTranslation('components', { keyPrefix: 'probeStrengthSignal' });
  const { t: texts } = useTranslation('common', { keyPrefix: 'legacyGlobalError' });
  const { t: cookerTexts } = useTranslation('components', { keyPrefix: 'smartCookerStatus' });
  const styles = useStyles();
  const hide = useDialogHide();
  const { processButtonTap } = useSliceActions('GlobalError');
  // The next alert's turn may come while this one is going down.
  const [id] = useState(useAppSelector(errorShowKey));
  const message = useAppSelector((state) => errors(state)[id]);
  const { code = '', title, content, subContent, image, params } = message ?? {};
  const probeAddress = message?.probeAddress;
  const isLostProbe = code === LOST_PROBE;
  const deviceId = message?.deviceId;
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const sessionId = useAppSelector((state) => processSessionIdSelector(state, { deviceId }));
  const mayEnd = useMayEndCook({ deviceId, sessionId });
  // Somebody may have ended the cook meanwhile, and nothing is left to go on with.
  const operatingState = useAppSelector((state) => operatingStateSelector(state, { deviceId }));
  const isOver = deviceIsStop(operatingState);
  const mayAnswer = (mayEnd && !isOver) || !isAboutCook(code);

  /**
   * A person who wants the recipe back ends what the cooker does instead, which may also have begun since the question came.
   */
  const isInOtherUse = useAppSelector((state) => {
    const owner = whoseCook(state, { deviceId, guidedId: params?.guidedId });
    return code === TAKEN_OUT && !!owner && owner !== 'recipe';
  });
  const warningContent = isInOtherUse
    ? texts('gc_unlink_warning.message_in_use', byName(name))
    : message?.warningContent;

  /**
   * What it asks for has happened: the appliance or the probe is back, the lid is as the cooker wants it, or somebody let the
   * cook go on. Or the appliance is gone, and with it what could be done.
   */
  const isSettled = useAppSelector((state) => {
    if (isOfLostAppliance(state, { code, deviceId })) return true;
    if (isLostProbe) return !!probeIsActiveSelector(state, { probeAddress });
    if (LOST_APPLIANCE.includes(code)) return isReachableSelector(state, { deviceId });
    const warning = getCookerWarning(deviceSelector(state, { deviceId }) ?? {});
    if (warning === undefined || code === `ow_${warning}`) return false;
    // Why a cook stopped is worth reading as long as nothing has become of it.
    const hasMovedOn =
      isDeviceRunningSelector(state, { deviceId }) || !!operatingErrorSelector(state, { deviceId });
    return LID_WARNINGS.includes(code) || (isAboutCook(code) && hasMovedOn);
  });
  // With its lid alone a cooker that stands doesn't go on.
  const needsKey = LID_WARNINGS.includes(code) && operatingState === OPERATING_STATE.STOP;
  const key = needsKey && cookerTexts('stoppedDescription');
  const helpId = useRef('');
  useEffect(() => {
    if (!isSettled) return;
    dialogs.hide(helpId.current);
    hide();
  }, [isSettled, hide]);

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
    if (isLostProbe) return [troubleshoot];
    if (!mayAnswer)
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
        {[content, subContent, key].map((text) =>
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
