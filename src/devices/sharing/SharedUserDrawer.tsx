/*
 * Renders a drawer with a row for each entry of `cookingUsers` and, for somebody who has joined
 * another user's cook, a button to leave it. That button only opens a confirmation, whose own
 * button calls `handleLeaveCook` from `useDeviceSharing`. The outcome comes back through
 * `cookLeaveResult`, and the effects here close the drawer or show a toast.
 */
import { useEffect, useEffectEvent } from 'react';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import type { DrawerButton } from '@/ui/design/controls/drawer/DrawerFooter';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ListItem } from '@/ui/design/controls/ListItem';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { toasts } from '@/ui/design/toast/toasts';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useDeviceSharing } from './useDeviceSharing';

/** Lists the users who share a cook. Users who have joined the cook can leave it here. */
export function SharedUserDrawer({ deviceId, sessionId, cookingUsers }: DialogProps['SharedUserDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing' });
  const hide = useDialogHide();
  const sharing = useDeviceSharing({ deviceId, sessionId });
  const { createdByMe, isJoinedCook, handleLeaveCook, cookLeaveResult } = sharing;
  const { data, error, loading } = cookLeaveResult;

  // An effect event always sees the latest `t` without being a dependency of the effect. Otherwise
  // a new `t` could show the same failure twice.
  const showFailure = useEffectEvent((failure: Error) =>
    toasts.show({
      type: 'custom',
      text1: t('sharedUserDrawer.error'),
      text2: getServiceErrorText(failure),
      props: { type: 'error', icon: 'caution' },
    }),
  );
  // Only a success closes the drawer. After a failure it stays open, so the user can try again.
  useEffect(() => {
    if (data) hide();
  }, [data, hide]);
  useEffect(() => {
    if (error) showFailure(error);
  }, [error]);

  const showLeaveConfirmation = () =>
    modalPortal.show('InfoDrawer', {
      title: t('leaveCookConfirmationDrawer.title'),
      bodyText: t('leaveCookConfirmationDrawer.body'),
      buttons: [
        {
          children: t('leaveCookConfirmationDrawer.button'),
          variant: 'destructivePrimary',
          closeOnPress: true,
          onPress: handleLeaveCook,
        },
        { children: t('leaveCookConfirmationDrawer.cancel'), variant: 'transparent', closeOnPress: true },
      ],
    });

  const close: DrawerButton = {
    children: t('sharedUserDrawer.close'),
    variant: 'transparent',
    closeOnPress: true,
  };
  // Unlike `close`, this doesn't ask to close the drawer on press. The component has to stay
  // mounted, because its effects handle the outcome.
  const leave: DrawerButton = {
    children: t('sharedUserDrawer.leaveCook'),
    variant: 'destructiveSecondaryOnSurface',
    disabled: loading,
    onPress: showLeaveConfirmation,
  };
  // Whoever created the cook gets just the close button, even if `isJoinedCook` is true for them.
  const canLeave = !createdByMe && isJoinedCook({ sessionId });
  return (
    <DrawerComponent title={t('sharedUserDrawer.title')} buttons={canLeave ? [leave, close] : [close]}>
      {cookingUsers.map(({ userId, name = '', picture, initials }, index) => (
        <ListItem
          key={userId ?? index}
          title={name}
          leftComponent={<UserAvatar uri={picture} initials={initials} size="xxSmall" />}
          hasBorder={false}
          hasPadding={false}
        />
      ))}
    </DrawerComponent>
  );
}
