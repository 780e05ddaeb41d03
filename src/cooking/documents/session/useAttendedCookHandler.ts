import { useEffect, useEffectEvent, useRef } from 'react';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { CookStage } from '@/devices/cooks/tracking/cookStage';
import { byName } from '@/i18n/byName';
import { toTitle } from '@/i18n/toTitle';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { cookingMethodSelector, distinctNameSelector } from '@/state/device/selectors';
import { selectApplianceCategory, selectConnectedDevice } from '@/state/guidedCookingV2/selectors';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStable } from '@/ui/shared/useStable';
import { isKeyAwaitedSelector, linkedStageSelector } from '../status/recipeCook';

interface Props {
  onCookingStarted?: () => void;
  onCookingCancelled?: () => void;
}

/** Sends somebody to the cooker when it waits for its key before it cooks a recipe's step. */
export function useAttendedCookHandler({ onCookingStarted, onCookingCancelled }: Props = {}) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const { cancelCook } = useSliceActions('GuidedCookingV2');
  const deviceId = useAppSelector((state) => selectConnectedDevice(state)?.deviceId ?? '');
  const isForCooker = useAppSelector(selectApplianceCategory) === SMART_COOKER_CATEGORY;
  const stage = useAppSelector(linkedStageSelector);
  const isWaitingForUserAction = useAppSelector(isKeyAwaitedSelector) && isForCooker;
  const cookingMethod = useAppSelector((root) => cookingMethodSelector(root, { deviceId }));
  const name = useAppSelector((root) => distinctNameSelector(root, { deviceId }));
  const drawerId = useRef<string>(undefined);

  const cancelAttendedCook = useStable(() => {
    if (!deviceId) return;
    cancelCook();
    onCookingCancelled?.();
  });

  async function askForKey() {
    const { modalID, promise } = modalPortal.show(
      'InfoDrawer',
      {
        heroIcon: 'touchpad',
        title: toTitle(t('title')),
        subtitle: name,
        bodyText: t('description', { cookingMethod, ...byName(name) }),
        subBodyText: cookingMethod === COOKING_METHOD.PRESSURE ? t('caution') : undefined,
        buttons: [{ children: t('cancel'), variant: 'transparent', deed: 'cancel', closeOnPress: true }],
      },
      { kind: 'unasked' },
    );
    drawerId.current = modalID;
    // Only a person who has read the question can answer it.
    const { data, failed } = await promise;
    if (!data && !failed) cancelAttendedCook();
  }

  const follow = useEffectEvent((isWaiting: boolean) => {
    if (isWaiting) {
      askForKey();
      return;
    }
    if (!drawerId.current) return;
    dialogs.hide(drawerId.current);
    drawerId.current = undefined;
    if (stage === CookStage.Begun) onCookingStarted?.();
  });
  useEffect(() => follow(isWaitingForUserAction), [isWaitingForUserAction]);

  return { isWaitingForUserAction, cancelAttendedCook };
}
