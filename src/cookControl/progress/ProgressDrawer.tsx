/*
 * Shows one running cook in a drawer and offers the action that fits the user: joining the cook or
 * ending it. The cook is looked up by its session id on each render, so the drawer follows the
 * store and closes itself once the cook is gone. The role on the appliance, the sharing state and
 * the scope of ending together decide the button. Ending goes through a confirmation before
 * anything is dispatched. The list item comes from the drawer folder and isn't the card of the
 * same name that the row uses.
 */
import { memo, useEffect } from 'react';
import { View } from 'react-native';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useEndConfirmation } from '@/cooking/setup/useEndConfirmation';
import { CookControlEnum } from '@/devices/sharing/permissions';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useRolePermission } from '@/devices/sharing/useRolePermission';
import { useSharingCookSubscription } from '@/devices/sharing/useSharingCookSubscription';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceRoleSelector } from '@/state/device/selectors';
import { getReservedCookerId } from '@/state/guidedCookingV2/reservedCooker';
import { getCookEndScope, getEndRecipeOrCookAction } from '@/state/process/ending';
import { isCookEndingSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import type { DrawerButton } from '@/ui/design/controls/drawer/DrawerFooter';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { ProgressListItem } from './drawer/ProgressListItem';
import { useProgressDrawer } from './drawer/useProgressDrawer';
import { useCommonProgress } from './useCommonProgress';

/** Drawer of a running cook, with buttons to open, join or end it. */
export const ProgressDrawer = memo(function ProgressDrawer({ sessionId }: DialogProps['ProgressDrawer']) {
  const { t } = useTranslation('components', { keyPrefix: 'progressDrawer' });
  const { colors, spacing } = useTheme();
  const hide = useDialogHide();
  const dispatch = useAppDispatch();
  // Undefined as soon as the cook has left the store, so the code below has to cope with a missing
  // cook until the drawer is closed.
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const reservedCookerId = useAppSelector((state) => getReservedCookerId(state, process));
  // A recipe may hold a cooker without cooking on it. The reserved cooker then stands in for the
  // appliance, so that role, sharing and ending are looked up for it.
  const { deviceId = reservedCookerId ?? '', type } = process ?? {};
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const { canWrite } = useRolePermission({ role });
  const { title, subTitle, image } = useProgressDrawer(process);
  const { icon } = useCommonProgress({ process });
  const sharing = useDeviceSharing({ deviceId, sessionId });
  const mayEnd = useCanEndCook({ deviceId, sessionId });
  useSharingCookSubscription(sessionId);
  const { loading: isJoining, error, reset } = sharing.cookJoinResult;

  const isOver = !process;
  // Hiding changes state outside this component, so it happens in an effect and not while
  // rendering. The effect depends on the flag and not on the cook, so the reports of a running
  // cook don't trigger it.
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);

  const isOfRecipe = type === COOKING_CATEGORY.GUIDED_COOKING;
  const endScope = useAppSelector((state) => getCookEndScope(state, { deviceId, sessionId }));
  const isEnding = useAppSelector((state) => isCookEndingSelector(state, { sessionId }));
  const confirmEnd = useEndConfirmation({ deviceId, sessionId });
  // Runs after the user has confirmed. An error from an earlier attempt to join is cleared first.
  function end() {
    if (error) reset();
    hide();
    // Reads the state at this moment and not from the last render, because it may have changed
    // while the confirmation was open.
    if (process) dispatch(getEndRecipeOrCookAction(getStore().getState(), { deviceId, sessionId }));
  }
  // Picks at most one button, and the order of the checks matters: loading first, then joining,
  // then ending.
  function getButtons(): DrawerButton[] {
    // Until the history is loaded, it isn't known whether the user has joined. A disabled button
    // without text holds the place meanwhile.
    if (sharing.isLoadingSessionsCookingHistory) return [{ variant: 'tertiary', disabled: true }];
    const isJoined = sharing.isJoinedCook({ sessionId });
    // Offer to join the cook only if it has a record in the cloud.
    const canJoin = !isOfRecipe && !!sharing.getCookingHistoryId({ sessionId });
    // Joining comes before ending, so a user who may do both sees the button to join first. After
    // joining, this check fails and the button to end follows.
    if (!isJoined && canJoin && canWrite(CookControlEnum.JoinCook)) {
      return [
        {
          children: t('joinCook'),
          variant: 'primary',
          disabled: isJoining,
          'aria-busy': isJoining,
          rightComponent: isJoining && <Spinner color={colors.textSecondary} />,
          onPress: sharing.handleJoinCook,
        },
      ];
    }
    if (!mayEnd) return [];
    // The text names what will end. A scope of cook gives the text for the cook, and any other
    // scope the one for the recipe.
    return [
      {
        children: t(endScope === 'cook' ? 'endCook' : 'endRecipe'),
        variant: 'destructiveSecondary',
        disabled: isEnding,
        'aria-busy': isEnding,
        rightComponent: isEnding && <Spinner color={colors.textPrimary} />,
        onPress: () => confirmEnd(end),
      },
    ];
  }

  // A manual cook shows its icon. If it has none, or for other types, the image is used.
  const hasIcon = type === COOKING_CATEGORY.MANUAL && icon;
  return (
    <DrawerComponent
      title={title ?? ''}
      subtitle={subTitle}
      heroIcon={hasIcon ? icon : image}
      heroType={hasIcon ? 'icon' : 'image'}
      iconSize="medium"
      error={getServiceErrorText(error)}
      buttons={getButtons()}
    >
      <View style={{ marginBottom: spacing.s }}>
        <ProgressListItem process={process} sessionId={sessionId} onCloseDrawer={hide} />
      </View>
    </DrawerComponent>
  );
});
