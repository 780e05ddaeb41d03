import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import {
  APPLIANCE_COOKING_STATE,
  ApplianceSessionState,
  DeviceState,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { useCookingHistory } from '@/devices/cooks/useCookingHistory';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { byName } from '@/i18n/byName';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceApplianceStateSelector,
  deviceDeviceStateSelector,
  distinctNameSelector,
} from '@/state/device/selectors';
import {
  processSessionIdSelector,
  processTypeSelector,
  stateReasonSelector,
} from '@/state/process/selectors';
import { whoseCook } from '@/state/process/whose';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/**
 * An oven has a cook from a phone, and waits until somebody presses Start on it. Every phone on which the oven is open says
 * so, also a guest's.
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
  const mayEnd = useMayEndCook({ deviceId, sessionId });
  const isSentHere = useAppSelector((root) => whoseCook(root, { deviceId, sessionId }) === 'phone');
  // Once the door is closed the oven still waits, and the drawer stays as the user has read it.
  const [isDoorOpen] = useState(reason === StateReason.WAITING_APPLIANCE_DOOR_CLOSE);

  /** The cook has been taken or cancelled. The drawer may be there for another moment. */
  const isSettled = useRef(false);
  const isRunning = ovenState === DeviceState.COOKING_SESSION_RUNNING;
  const isTaken = isRunning && APPLIANCE_COOKING_STATE.includes(state ?? '');
  const succeed = useEffectEvent(() => {
    if (isSettled.current) return;
    isSettled.current = true;
    onSuccess?.();
    if (shouldPostHistory && !isGuided) handlePostHistory();
  });
  useEffect(() => {
    if (isRunning && !isTaken) return;
    hide();
    if (isTaken) succeed();
  }, [isRunning, isTaken, hide]);

  function cancel() {
    if (isSettled.current || !sessionId || state !== ApplianceSessionState.ATTENDED_BLOCK) return;
    isSettled.current = true;
    // A recipe goes on without its oven.
    endCook({ deviceId, sessionId });
  }

  return (
    <InfoDrawer
      heroIcon={isDoorOpen ? 'caution' : 'touchpad'}
      heroIconColor={isDoorOpen ? 'surfaceDestructiveSecondary' : undefined}
      iconSize="large"
      title={t(isDoorOpen ? 'warningTitle' : 'title', byName(name))}
      subtitle={isDoorOpen ? name : undefined}
      titleColor={isDoorOpen ? 'surfaceDestructiveSecondary' : undefined}
      bodyText={t(
        isDoorOpen ? 'warningDescription' : isSentHere ? 'description' : 'othersDescription',
        byName(name),
      )}
      // A person who only waves it away leaves somebody else's cook alone.
      onDismiss={isSentHere ? cancel : undefined}
      buttons={[
        mayEnd
          ? {
              children: t(isGuided && !isDoorOpen ? 'back' : 'button'),
              variant: isGuided ? 'transparent' : 'destructiveSecondary',
              deed: 'cancel',
              closeOnPress: true,
              onPress: cancel,
            }
          : { children: t('portal:endCookModal.gotIt'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
});
