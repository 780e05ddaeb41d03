import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { distinctNameSelector } from '@/state/device/selectors';
import { type ModalVariant, ModalVariantEnum, UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  isLinkedToGuidedCookingSelector,
  markAsCompleteLoadingSelector,
  markAsCompleteStateSelector,
  openModalUpdateRequestSelector,
} from '@/state/guidedCooking/selectors';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { needsEndConfirmationSelector } from '../engine/steps/stepEffects';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { applianceKindSelector } from '../shared/useStopConfirmation';
import { getModalTextObj } from './cta';

/** Asks for confirmation before the recipe ends, or before it jumps to the shown step. */
export function Modal() {
  const { currentStepIndex, setJumpStart } = useGuidedCookingPage();
  const { deleteGuidedSession, setInitialIndex, updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const isMarking = useAppSelector((state) => markAsCompleteLoadingSelector(state, { recipeId }));
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.jumpStart' });
  /** Kind of the appliance whose cook a jump would end. Undefined if a jump ends nothing. */
  const kind = useAppSelector((state) =>
    needsEndConfirmationSelector(state, { recipeId })
      ? applianceKindSelector(state, { recipeId })
      : undefined,
  );
  const name = useAppSelector((state) =>
    distinctNameSelector(state, { deviceId: currentDeviceIdSelector(state, { recipeId }) }),
  );
  const isLinked = useAppSelector((state) => isLinkedToGuidedCookingSelector(state, { recipeId }));
  const request = useAppSelector(openModalUpdateRequestSelector);
  const [isOpen, setOpen] = useState(false);
  const [variant, setVariant] = useState<ModalVariant>();
  const [isJumping, setJumping] = useState(false);

  useEffect(() => {
    if (!request || isOpen) return;
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.OpenModalUpdateRequest, value: undefined });
    setVariant(request);
    setOpen(true);
  }, [request, isOpen, updateTopLevelValueByKey]);

  const arrive = useEffectEvent(() => {
    setJumping(false);
    // Keep the button for the jump if the jump has failed, so that the user can try again.
    if (!markAsCompleteStateSelector(getStore().getState(), { recipeId })?.error) setJumpStart(false);
  });
  useEffect(() => {
    if (isJumping && !isMarking) arrive();
  }, [isJumping, isMarking]);

  const close = () => setOpen(false);
  function jump() {
    close();
    if (isJumping) return;
    setInitialIndex({ recipeId, index: currentStepIndex });
    setJumping(true);
  }
  function end() {
    close();
    deleteGuidedSession({ recipeId });
  }
  const buttons =
    variant === ModalVariantEnum.JUMP_START
      ? [
          { text: 'not now', onPress: close },
          { text: 'jump', color: 'primary' as const, actionKey: 'jump', onPress: jump },
        ]
      : [
          { text: 'cancel', onPress: close },
          { text: 'end', color: 'danger' as const, onPress: end },
        ];
  // The default text says that an appliance runs the recipe. Replace it if none is linked, or if a jump would end a
  // cook.
  const hasOwnBody = variant === ModalVariantEnum.JUMP_START && (!!kind || !isLinked);
  return (
    <DeprecatedModal
      isOpen={isOpen}
      onBackdropPress={close}
      size="small"
      {...getModalTextObj({ variant })}
      subTitle={name}
      {...(hasOwnBody && { description: t('body', { context: kind }) })}
      buttons={buttons}
    />
  );
}
