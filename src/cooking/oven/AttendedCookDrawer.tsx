import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import {
  APPLIANCE_COOKING_STATE,
  ApplianceSessionState,
  DeviceState,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { useCookingHistory } from '@/devices/cooks/useCookingHistory';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceApplianceStateSelector,
  deviceDeviceStateSelector,
  distinctNameSelector,
} from '@/state/device/selectors';
import { getCookOwner } from '@/state/process/cookOwner';
import {
  processSessionIdSelector,
  processTypeSelector,
  stateReasonSelector,
} from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/**
 * Asks the user to press Start on an oven that has received a cook and waits for this press. The drawer opens on every
 * phone that shows the oven, also on guests' phones.
 */
export const AttendedCookDrawer = memo(function AttendedCookDrawer({
  deviceId,
  shouldPostHistory,
  onSuccess,
}: DialogProps['AttendedCookDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'attendedCookDrawer' });
  const hide = useDialogHide();
  const { endCook } = useSliceActions('Process');
  const sessionId = useAppSelector((state) => processSessionIdSelector(state, { deviceId }));
  const type = useAppSelector((state) => processTypeSelector(state, { processId: sessionId }));
  const reason = useAppSelector((state) => stateReasonSelector(state, { processId: sessionId }));
  const ovenState = useAppSelector((state) => deviceDeviceStateSelector(state, { deviceId }));
  const state = useAppSelector((root) => deviceApplianceStateSelector(root, { deviceId }));
  const name = useAppSelector((root) => distinctNameSelector(root, { deviceId }));
  const { handlePostHistory } = useCookingHistory({ deviceId, sessionId });
  const isGuided = type === COOKING_CATEGORY.GUIDED_COOKING;
  const mayEnd = useCanEndCook({ deviceId, sessionId });
  const isSentHere = useAppSelector((root) => getCookOwner(root, { deviceId, sessionId }) === 'phone');
  // Keep the warning about the open door while the drawer is open, even if the user has closed the door.
  const [isDoorOpen] = useState(reason === StateReason.WAITING_APPLIANCE_DOOR_CLOSE);

  /** Whether the cook has begun or was cancelled. Later reports and presses are ignored while the drawer closes. */
  const isFinished = useRef(false);
  const isRunning = ovenState === DeviceState.COOKING_SESSION_RUNNING;
  const hasCookStarted = isRunning && APPLIANCE_COOKING_STATE.includes(state ?? '');
  const succeed = useEffectEvent(() => {
    if (isFinished.current) return;
    isFinished.current = true;
    onSuccess?.();
    if (shouldPostHistory && !isGuided) handlePostHistory();
  });
  useEffect(() => {
    if (isRunning && !hasCookStarted) return;
    hide();
    if (hasCookStarted) succeed();
  }, [isRunning, hasCookStarted, hide]);

  function cancel() {
    if (isFinished.current || !sessionId || state !== ApplianceSessionState.ATTENDED_BLOCK) return;
    isFinished.current = true;
    // End only the cook: its recipe continues without the oven.
    endCook({ deviceId, sessionId });
  }

  return (
    <InfoDrawer
      heroIcon={isDoorOpen ? 'caution' : 'touchpad'}
      heroIconColor={isDoorOpen ? 'surfaceDestructiveSecondary' : undefined}
      iconSize="large"
      title={t(isDoorOpen ? 'warningTitle' : 'title', getNamedVariantValues(name))}
      subtitle={isDoorOpen ? name : undefined}
      titleColor={isDoorOpen ? 'surfaceDestructiveSecondary' : undefined}
      bodyText={t(
        isDoorOpen ? 'warningDescription' : isSentHere ? 'description' : 'othersDescription',
        getNamedVariantValues(name),
      )}
      // Closing the drawer cancels the cook only if this phone has sent it.
      onDismiss={isSentHere ? cancel : undefined}
      buttons={[
        mayEnd
          ? {
              children: t(isGuided && !isDoorOpen ? 'back' : 'button'),
              variant: isGuided ? 'transparent' : 'destructiveSecondary',
              actionKey: 'cancel',
              closeOnPress: true,
              onPress: cancel,
            }
          : { children: t('portal:endCookModal.gotIt'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
});
