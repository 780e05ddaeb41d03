/*
 * Shows an invitation with its role and lets the user accept or decline it. Declining closes the
 * drawer as soon as the request completes, while accepting first updates the app's appliances and
 * shows a confirmation for a moment. Meanwhile the share's record can change from outside, so the
 * drawer tells its own acceptance from one made on another phone.
 */
import { useState } from 'react';
import { SharedDeviceAcceptDocument, SharedDeviceRejectDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDevicePermission, SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isApplianceLimitReachedSelector } from '@/state/device/selectors';
import { useDialogHide, useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useLogSharingClick } from '../useLogSharingClick';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** Time for which the drawer shows that the invitation was accepted. */
const ACCEPTED_MS = 1000;

/** Lets a user accept or decline the invitation to an appliance. */
export function InviteAccessDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['InviteAccessDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.inviteAccessDrawer' });
  const hide = useDialogHide();
  const { syncSharedDevices } = useSliceActions('Device');
  // Checked when accept is pressed, not by disabling the button, so that the press can explain the
  // limit.
  const isLimitReached = useAppSelector(isApplianceLimitReachedSelector);
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  const logPress = useLogSharingClick(share);
  // Takes over from `isAccepting` when the request is done. Without it, the synced record with the
  // status "accepted" would look like an acceptance on another phone and close the drawer before
  // the confirmation was seen.
  const [isAccepted, setAccepted] = useState(false);
  const variables = { shared_device_id: sharedDeviceId };
  const error = t('error');
  const [accept, isAccepting] = useShareChange(SharedDeviceAcceptDocument, {
    error,
    // Start the sync right away instead of after the delay, so the appliance can appear while the
    // confirmation is showing. The drawer closes 1000 ms later, and the press is logged then, so
    // only successful acceptances are logged.
    onCompleted() {
      syncSharedDevices({ shouldReconnectIot: true });
      setAccepted(true);
      setTimeout(() => {
        hide();
        logPress(ComponentNames.device_sharing.accept_invite);
      }, ACCEPTED_MS);
    },
  });
  // Needs no sync or confirmation, so completion closes the drawer directly.
  const [decline, isDeclining] = useShareChange(SharedDeviceRejectDocument, { error, onCompleted: hide });
  // Close the drawer if the user has accepted the invitation on another phone. If they have accepted it here, the
  // drawer first shows that for a moment.
  const isAcceptedElsewhere = share?.status === SharedDeviceStatus.Accepted && !isAccepting && !isAccepted;
  useHideDialogWhen(isGone || isAcceptedElsewhere);

  // The button isn't disabled while it shows the confirmation, so the first check keeps another
  // press in that second from sending a second request. At the limit, nothing is sent and the
  // invitation stays open for a later try.
  function pressAccept() {
    if (isAccepted) return;
    if (isLimitReached) modalPortal.show('ApplianceLimitReachedDrawer');
    else accept(variables);
  }
  return (
    <SharedAccessDrawerBase
      deviceId={deviceId}
      sharedDevice={share}
      permission={share?.permission ?? SharedDevicePermission.View}
      buttons={[
        {
          children: t(isAccepted ? 'accepted' : 'accept'),
          variant: 'primary',
          leftComponent: isAccepted && <Icon name="checkMark" color="textTertiary" />,
          disabled: isAccepting || isDeclining,
          actionKey: 'accept',
          onPress: pressAccept,
        },
        {
          children: t('decline'),
          variant: 'tertiary',
          actionKey: 'decline',
          onPress: () => decline(variables),
        },
      ]}
    />
  );
}
