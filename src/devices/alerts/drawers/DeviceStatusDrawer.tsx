/*
 * Chooses one of four explanations for an appliance: it is updating, it is unavailable, someone
 * else's cook occupies it, or it has a cook that the user may end. The live status and the cook
 * found on the appliance drive the choice on each render, so the drawer changes its contents while
 * open. It closes by itself once the appliance becomes available or gets a different cook.
 * Reconnecting and ending a cook go through the store, after which the caller's callback runs.
 */
import { memo, useEffect, useState } from 'react';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useForeignCookTexts } from '@/devices/sharing/useForeignCookTexts';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppDispatch, useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { distinctNameSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { findActiveCookId, getCookEndScope, getEndRecipeOrCookAction } from '@/state/process/ending';
import { isCookEndingSelector } from '@/state/process/selectors';
import { useDialogHide, useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer, type InfoDrawerProps } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Explains why an appliance can't start a cook now, and how to solve that. */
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
  // Runs after the first render too, so the drawer also closes if the appliance was already
  // available when it opened.
  useEffect(() => {
    if (isAvailable) hide();
  }, [isAvailable, hide]);

  const occupant = useAppSelector((state) => findActiveCookId(state, { deviceId }));
  // Remembers the cook that the drawer is about. If none was known at opening, the line below
  // adopts the first one that appears; React then renders again at once. For example, none, then
  // A, adopts A; a later B differs from A and closes the drawer. If A just disappears, the drawer
  // keeps A.
  const [sessionId, setSessionId] = useState(occupant);
  if (!sessionId && occupant) setSessionId(occupant);
  // Close the drawer if another cook has replaced the one that the drawer asks about.
  useHideDialogWhen(occupant !== sessionId && !!occupant);
  // Any scope other than `cook` selects the recipe texts, so the user is told that more than this
  // one cook will end.
  const isOfRecipe = useAppSelector((state) => getCookEndScope(state, { deviceId, sessionId }) !== 'cook');
  const isEnding = useAppSelector((state) => isCookEndingSelector(state, { sessionId }));
  const mayEnd = useCanEndCook({ deviceId, sessionId });
  const foreign = useForeignCookTexts(deviceId);

  function end() {
    // Reads the state at the time of the press, not of the last render, so the action is made from
    // current data.
    dispatch(getEndRecipeOrCookAction(getStore().getState(), { deviceId, sessionId }));
    onEndCook?.();
  }
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const values = { categoryShortCode: getShortCode(category_id), ...getNamedVariantValues(name) };
  const gotIt = { children: t('gotIt'), variant: 'secondary', closeOnPress: true } as const;
  // The order of the checks matters: the code after them may assume that the appliance is in use
  // and that the user may end its cook.
  function getContents(): InfoDrawerProps {
    if (status === StatusEnum.Updating) {
      return {
        title: t('components:applianceCard.firmwareUpdating'),
        subtitle: name,
        bodyText: t('errors:device.updating'),
        buttons: [gotIt],
      };
    }
    // Covers every remaining status, including disconnected during a cook. Such a cook can't be
    // ended from here; the user is offered to reconnect first.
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
    // Only explains whose cook it is, without a button to end it.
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
          disabled: isEnding,
          'aria-busy': isEnding,
          closeOnPress: true,
          onPress: end,
        },
        { children: t('cancel'), variant: 'transparent', closeOnPress: true },
      ],
    };
  }
  return <InfoDrawer {...getContents()} />;
});
