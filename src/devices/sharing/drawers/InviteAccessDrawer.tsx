import { useState } from 'react';
import { SharedDeviceAcceptDocument, SharedDeviceRejectDocument } from '@/cloud/graphql/documents/sharing';
import { SharedDevicePermission, SharedDeviceStatus } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isApplianceLimitReachedSelector } from '@/state/device/selectors';
import { useDialogHide, useHideWhen } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useShareChange } from '../useShareChange';
import { useLastSharedDevice } from '../useSharedDevice';
import { useSharingClick } from '../useSharingClick';
import { SharedAccessDrawerBase } from './SharedAccessDrawerBase';

/** So long the person sees that they have accepted. */
const ACCEPTED_MS = 1000;

/** Somebody who was invited to an appliance accepts it or declines. */
export function InviteAccessDrawer({ deviceId, sharedDeviceId = '' }: DialogProps['InviteAccessDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.inviteAccessDrawer' });
  const hide = useDialogHide();
  const { syncSharedDevices } = useSliceActions('Device');
  const isLimitReached = useAppSelector(isApplianceLimitReachedSelector);
  const { share, isGone } = useLastSharedDevice(deviceId, sharedDeviceId);
  const logPress = useSharingClick(share);
  const [isAccepted, setAccepted] = useState(false);
  const variables = { shared_device_id: sharedDeviceId };
  const error = t('error');
  const [accept, isAccepting] = useShareChange(SharedDeviceAcceptDocument, {
    error,
    onCompleted() {
      syncSharedDevices({ shouldReconnectIot: true });
      setAccepted(true);
      setTimeout(() => {
        hide();
        logPress(ComponentNames.device_sharing.accept_invite);
      }, ACCEPTED_MS);
    },
  });
  const [decline, isDeclining] = useShareChange(SharedDeviceRejectDocument, { error, onCompleted: hide });
  // Answered on the person's other phone. What is accepted here shows that for a moment.
  const isAnswered = share?.status === SharedDeviceStatus.Accepted && !isAccepting && !isAccepted;
  useHideWhen(isGone || isAnswered);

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
          deed: 'accept',
          onPress: pressAccept,
        },
        { children: t('decline'), variant: 'tertiary', deed: 'decline', onPress: () => decline(variables) },
      ]}
    />
  );
}
