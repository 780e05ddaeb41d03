/*
 * Lists the users who share an appliance as checkboxes, and hands the ticked ones to a
 * confirmation dialog that does the removal. The ticks are kept here as share IDs and compared
 * with the current list on each render, because the list can shrink while the drawer is open. Only
 * the dialog's success callback hides this drawer too; after a failure it stays, and the remaining
 * ticks still count.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { StyledCheckBox } from '@/ui/design/legacy/CheckBox';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { getOtherParty } from '../shareRecord';
import { useSharedDevice } from '../useSharedDevice';

/** Says that an appliance is shared with the maximum number of users, and lets the owner remove some of them. */
export function SharedDeviceLimitReachDrawer({ deviceId }: DialogProps['SharedDeviceLimitReachDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'deviceSharing.sharedDeviceLimitReachedDrawer' });
  const hide = useDialogHide();
  const styles = useStyles();
  const userId = useAppSelector(userIdSelector);
  const { sharedDevices } = useSharedDevice(deviceId);
  // IDs in the order of ticking. An ID can outlive its share, so the code below reads `selected`
  // instead.
  const [selectedIds, setSelectedIds] = useState<readonly string[]>([]);
  const emailOf = (share: (typeof sharedDevices)[number]) => getOtherParty(share, userId).email;

  // `isSelected` is the new state of the row. The updater form lets quick presses on several rows
  // build on each other instead of on the same old array.
  const select = (id: string, isSelected: boolean) =>
    setSelectedIds((ids) => (isSelected ? [...ids, id] : ids.filter((other) => other !== id)));
  // Ignore selected users who have given up their access meanwhile.
  const selected = selectedIds.filter((id) => sharedDevices.some((share) => share.shared_device_id === id));

  // The IDs keep the order of ticking, but the emails follow the list. If Eve is ticked before Cy,
  // who is listed first, the IDs are Eve's and Cy's while the dialog names Cy and then Eve. Any
  // share can supply the appliance's name, since all belong to the same device.
  const removeSelected = () =>
    modalPortal.show('RevokeMultipleAccessModal', {
      sharedDeviceIds: selected,
      email: sharedDevices
        .filter(({ shared_device_id }) => selected.includes(shared_device_id))
        .map(emailOf)
        .join(', '),
      deviceName: sharedDevices[0]?.device?.name ?? '',
      onSuccess: hide,
    });
  return (
    <PortalDrawer
      headerVariant="header3"
      title={t('title')}
      overflowSize="large"
      buttons={[
        { text: t('removeUser'), disabled: selected.length === 0, onPress: removeSelected },
        { text: t('cancel'), color: 'neutral', onPress: hide },
      ]}
    >
      <Typography variant="body2" color="text" textAlign="center">
        {t('description')}
      </Typography>
      <View style={styles.people}>
        {sharedDevices.map((share) => {
          const id = share.shared_device_id;
          // Derived from the filtered selection, so a press asks for the opposite of what the row
          // shows.
          const isSelected = selected.includes(id);
          return (
            <DeprecatedListItem
              key={id}
              role="checkbox"
              aria-checked={isSelected}
              description={emailOf(share)}
              numberOfLines={3}
              meta={<StyledCheckBox isChecked={isSelected} />}
              onPress={() => select(id, !isSelected)}
            />
          );
        })}
      </View>
    </PortalDrawer>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ people: { marginTop: spacing.sm } }));
