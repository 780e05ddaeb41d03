import { memo, useEffect, useState } from 'react';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useForeignCookTexts } from '@/devices/sharing/useForeignCookTexts';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { byName } from '@/i18n/byName';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppDispatch, useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { distinctNameSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { endRecipeOrCook, findOccupant, getLoss } from '@/state/process/ending';
import { useDialogHide, useHideWhen } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer, type InfoDrawerProps } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Says why an appliance can't take a cook now, and what can be done about it. */
export const DeviceStatusDrawer = memo(function DeviceStatusDrawer({
  device,
  onReconnect,
  onEndCook,
}: DialogProps['DeviceStatusDrawer']) {
  const { device_id: deviceId = '', category_id } = device;
  const { t } = useTranslation('portal', { keyPrefix: 'selectDeviceDrawer' });
  const hide = useDialogHide();
  const { connect } = useSliceActions('Device');
  const dispatch = useAppDispatch();
  const status = useConnectivity(device.device?.model_number ?? '', ({ getDeviceStatus }) =>
    getDeviceStatus({ deviceId }),
  );
  const isAvailable = status === StatusEnum.Available;
  useEffect(() => {
    // Nothing speaks against it any more.
    if (isAvailable) hide();
  }, [isAvailable, hide]);

  const occupant = useAppSelector((state) => findOccupant(state, { deviceId }));
  const [sessionId, setSessionId] = useState(occupant);
  if (!sessionId && occupant) setSessionId(occupant);
  // Another cook has taken its place, and nobody has asked about that one.
  useHideWhen(occupant !== sessionId && !!occupant);
  const isOfRecipe = useAppSelector((state) => getLoss(state, { deviceId, sessionId }) !== 'cook');
  const mayEnd = useMayEndCook({ deviceId, sessionId });
  const foreign = useForeignCookTexts(deviceId);

  function end() {
    dispatch(endRecipeOrCook(getStore().getState(), { deviceId, sessionId }));
    onEndCook?.();
  }
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const values = { categoryShortCode: getShortCode(category_id), ...byName(name) };
  const gotIt = { children: t('gotIt'), variant: 'secondary', closeOnPress: true } as const;
  function getContents(): InfoDrawerProps {
    if (status === StatusEnum.Updating) {
      return {
        title: t('components:applianceCard.firmwareUpdating'),
        subtitle: name,
        bodyText: t('errors:device.updating'),
        buttons: [gotIt],
      };
    }
    if (status !== StatusEnum.InUse) {
      return {
        title: t('unavailableModalTitle', values),
        bodyText: t('unavailableModalBody', values),
        buttons: [
          gotIt,
          {
            children: t('reconnect'),
            variant: 'transparent',
            closeOnPress: true,
            onPress: () => {
              connect({ deviceId });
              onReconnect();
            },
          },
        ],
      };
    }
    if (!mayEnd) {
      const { title, text: bodyText, warning: subBodyText } = foreign;
      return { title, subtitle: name, bodyText, subBodyText, buttons: [gotIt] };
    }
    return {
      title: t('inUseModalTitle'),
      bodyText: t(isOfRecipe ? 'inUseRecipeModalBody' : 'inUseModalBody', values),
      buttons: [
        {
          children: t(isOfRecipe ? 'endRecipe' : 'endCook'),
          variant: 'destructivePrimary',
          closeOnPress: true,
          onPress: end,
        },
        { children: t('cancel'), variant: 'transparent', closeOnPress: true },
      ],
    };
  }
  return <InfoDrawer {...getContents()} />;
});
