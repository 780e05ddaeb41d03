/*
 * Follows a cooker from receiving a recipe's step until its Start button is pressed. When the
 * waiting flag turns true, an effect opens a drawer, and when it turns false, the same effect
 * closes it. Closing the drawer by hand cancels the cook through the same function that the hook
 * returns. The drawer's id, kept in a ref, links the opening to the later closing.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { CookStage } from '@/devices/cooks/tracking/cookStage';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { toTitle } from '@/i18n/toTitle';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cookingMethodSelector, distinctNameSelector } from '@/state/device/selectors';
import { selectApplianceCategory, selectConnectedDevice } from '@/state/guidedCookingV2/selectors';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { isStartPressAwaitedSelector, linkedCookStageSelector } from '../status/recipeCook';

interface Props {
  /**
   * Called when the waiting ends because the cook has begun, but not if the cook had already begun
   * when the hook mounted.
   */
  onCookingStarted?: () => void;
  /**
   * Called after the cancel action, whether the cancellation came from the drawer or from the
   * returned function.
   */
  onCookingCancelled?: () => void;
}

/**
 * Asks the user to press Start on a cooker that has received a recipe's step. Also returns whether the cooker is
 * waiting for this press, and a function that cancels the cook.
 */
export function useAttendedCookHandler({ onCookingStarted, onCookingCancelled }: Props = {}) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const { cancelCook } = useSliceActions('GuidedCookingV2');
  const deviceId = useAppSelector((state) => selectConnectedDevice(state)?.deviceId ?? '');
  const isForCooker = useAppSelector(selectApplianceCategory) === SMART_COOKER_CATEGORY;
  const stage = useAppSelector(linkedCookStageSelector);
  // Ovens and hubs get no prompt, even if the selector is true for them. `useActionButton` returns
  // the selector's value without this category check.
  const isWaitingForUserAction = useAppSelector(isStartPressAwaitedSelector) && isForCooker;
  const cookingMethod = useAppSelector((root) => cookingMethodSelector(root, { deviceId }));
  const name = useAppSelector((root) => distinctNameSelector(root, { deviceId }));
  const drawerId = useRef<string>(undefined);

  const cancelAttendedCook = useStableCallback(() => {
    // Without a linked device there is nothing to cancel, and `onCookingCancelled` isn't called
    // either.
    if (!deviceId) return;
    cancelCook();
    onCookingCancelled?.();
  });

  async function showStartPrompt() {
    const { modalID, promise } = modalPortal.show(
      'InfoDrawer',
      {
        heroIcon: 'touchpad',
        title: toTitle(t('title')),
        subtitle: name,
        bodyText: t('description', { cookingMethod, ...getNamedVariantValues(name) }),
        subBodyText: cookingMethod === COOKING_METHOD.PRESSURE ? t('caution') : undefined,
        buttons: [{ children: t('cancel'), variant: 'transparent', actionKey: 'cancel', closeOnPress: true }],
      },
      { kind: 'mustRead' },
    );
    // Store the id before awaiting: the promise settles when the dialog closes, and `follow` needs
    // the id to close it.
    drawerId.current = modalID;
    // Cancel the cook only if the user has closed the dialog. The dialog may also have been closed by the app, or have
    // failed to open.
    const { data, failed } = await promise;
    if (!data && !failed) cancelAttendedCook();
  }

  // An effect event reads the latest stage, name and callbacks without making them dependencies.
  // As dependencies, a changed name would run the effect again and open a second drawer.
  const follow = useEffectEvent((isWaiting: boolean) => {
    if (isWaiting) {
      showStartPrompt();
      return;
    }
    if (!drawerId.current) return;
    dialogs.hide(drawerId.current);
    drawerId.current = undefined;
    // The waiting also ends when the cook disappears or is over, so the stage decides whether this
    // was a start.
    if (stage === CookStage.Begun) onCookingStarted?.();
  });
  useEffect(() => follow(isWaitingForUserAction), [isWaitingForUserAction]);

  return { isWaitingForUserAction, cancelAttendedCook };
}
