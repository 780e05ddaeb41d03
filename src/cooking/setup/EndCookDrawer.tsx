import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { CookControlEnum, canWrite } from '@/devices/sharing/permissions';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceCategoryIdSelector, deviceRoleSelector } from '@/state/device/selectors';
import { getProbeSession } from '@/state/process/probeCooks';
import { processByDeviceIdSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { DrawerButton } from '@/ui/design/controls/drawer/DrawerFooter';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Asks before the cook of an appliance or a probe makes way for another one. */
export function EndCookDrawer({ deviceId = '', probeAddress, onEnd }: DialogProps['EndCookDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const { endCook } = useSliceActions('Process');
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const process = useAppSelector((state) =>
    probeAddress
      ? getProbeSession(uniqueProcessesSelector(state), probeAddress)
      : processByDeviceIdSelector(state, { deviceId }),
  );
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const shortCode = getShortCode(useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId })));
  const { sessionId, recipeId } = process ?? {};
  const { isJoinedCook } = useDeviceSharing({ deviceId, sessionId });

  const isGuided = process?.type === COOKING_CATEGORY.GUIDED_COOKING;
  // A recipe that this phone doesn't know runs on another one.
  const isElsewhere = isGuided && !(recipeId && process?.recipeName && process.coverPhoto);
  const canEnd = !isElsewhere && (canWrite(CookControlEnum.EndCook, role) || isJoinedCook({ sessionId }));

  function end() {
    if (isGuided && recipeId) deleteGuidedSession({ recipeId });
    else endCook({ deviceId, sessionId });
    onEnd?.();
  }
  const gotIt: DrawerButton = { children: t('gotIt'), variant: 'transparent', closeOnPress: true };
  if (!canEnd) {
    return (
      <InfoDrawer
        title={t('notAvailable', { shortCode })}
        bodyText={t('notAvailableDescription', { shortCode })}
        subBodyText={shortCode === 'ST' ? t('warning') : undefined}
        buttons={[gotIt]}
      />
    );
  }
  return (
    <InfoDrawer
      title={t(isGuided ? 'endRecipe' : 'title')}
      bodyText={t(isGuided ? 'endRecipeDescription' : 'description')}
      buttons={[
        {
          children: t('button2'),
          variant: 'destructivePrimary',
          textTransform: 'none',
          closeOnPress: true,
          onPress: end,
        },
        { children: t('button1'), variant: 'transparent', closeOnPress: true },
      ]}
    />
  );
}
