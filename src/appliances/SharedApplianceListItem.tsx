/*
 * Turns a share into a card, with texts and an action that depend on two facts: whether the share
 * is accepted, and whether the user is the one who asked for it. Accepted shares lead to the
 * appliance's details, the others to a drawer where the user can respond or follow up. The name
 * and the variant are looked up in the store by the device's id, and the title falls back to the
 * name in the share.
 */
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import type { Share } from '@/devices/sharing/shareRecord';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { distinctNameSelector, modelVariantSelector } from '@/state/device/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ApplianceViewDeviceListCard } from './ApplianceViewDeviceListCard';

/** Another user's appliance that the user may use, is invited to, or has requested to use. */
export function SharedApplianceListItem({ sharedDevice }: { sharedDevice: Share }) {
  const { t } = useTranslation('components', { keyPrefix: 'sharedApplianceListItem' });
  const navigation = useAppNavigation();
  const { shared_device_id: sharedDeviceId, device_id: deviceId = '', device, status } = sharedDevice;
  const userId = useAppSelector(userIdSelector);
  const modelVariant = useAppSelector((state) => modelVariantSelector(state, { deviceId }));
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  // Decides whose address is shown, which is always the other person's. If Ann has asked Bob for
  // access, Bob is the accepter, and the card shows his address with the pending status. If Bob
  // has invited Ann, he is the requester, and the card shows his address with the prompt to
  // accept.
  const isOwnRequest = sharedDevice.requester_id === userId;
  const isAccepted = status === SharedDeviceStatus.Accepted;

  function open() {
    if (isAccepted) {
      navigation.navigate(SCREENS.APPLIANCE_DETAILS, {
        deviceId,
        analytics: { screen_content_id: deviceId },
      });
    } else {
      // Reached for every status except accepted. The list that renders these items has already
      // removed the shares that are no longer live.
      modalPortal.show(isOwnRequest ? 'ResendRequestDrawer' : 'InviteAccessDrawer', {
        deviceId,
        sharedDeviceId,
      });
    }
  }
  return (
    <ApplianceViewDeviceListCard
      title={name ?? device?.name}
      modelNumber={device?.model_number ?? ''}
      modelVariant={modelVariant}
      description={t('sharedBy', {
        email: isOwnRequest ? sharedDevice.accepter_email : sharedDevice.requester_email,
      })}
      status={isAccepted ? undefined : t(isOwnRequest ? 'pending' : 'accept')}
      onPress={open}
    />
  );
}
