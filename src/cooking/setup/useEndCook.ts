import { useState } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { useForeignCookTexts } from '@/devices/sharing/useForeignCookTexts';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { deviceRecipeIdSelector, deviceStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getHeldCooker, getHolder } from '@/state/guidedCookingV2/heldCooker';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { getProbeSession } from '@/state/process/probeCooks';
import {
  processSessionIdSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { useHideWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

type Question = DialogProps['EndCookDrawer'];

function findSession(state: RootState, { deviceId, probeAddress }: Question): string {
  const sessionId = probeAddress
    ? getProbeSession(uniqueProcessesSelector(state), probeAddress)?.sessionId
    : deviceStateSelector(state, { deviceId })?.session_id ||
      processSessionIdSelector(state, { deviceId }) ||
      getHolder(state, { deviceId });
  return String(sessionId || '');
}

interface Answer {
  title: string;
  text: string;
  warning?: string;
  /** There is none where the cook isn't the user's to end. */
  end?: () => void;
}

/** The cook that stands in another one's way: what there is to ask, and how to end it. */
export function useEndCook({ deviceId = '', probeAddress, onEnd }: Question): Answer {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const { endCook } = useSliceActions('Process');
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const { endRecipe } = useSliceActions('GuidedCookingV2');
  const found = useAppSelector((state) => findSession(state, { deviceId, probeAddress }));
  // The question stays about this cook, also when the next one has begun meanwhile.
  const [sessionId] = useState(found);
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const [wasFollowed] = useState(!!process);
  // Somebody has ended it elsewhere. Who wants to go on to something else still answers.
  useHideWhen(wasFollowed && !process && !onEnd);

  // An oven can cook by a hub's probe.
  const own = { deviceId: process?.deviceId || deviceId };
  const mayEnd = useMayEndCook({ ...own, sessionId });

  const isLinked = useAppSelector((state) => !!deviceStateSelector(state, { deviceId })?.gc_link);
  const isGuided =
    !isDocumentRecord(process) && (isLinked || process?.type === COOKING_CATEGORY.GUIDED_COOKING);
  /** The recipe keeps the cooker also without a cook. */
  const isHeld = useAppSelector((state) => !!getHeldCooker(state, process));
  const deviceRecipe = String(useAppSelector((state) => deviceRecipeIdSelector(state, { deviceId })) ?? '');
  const isGuidedHere = useAppSelector(
    (state) => !!currentDeviceIdSelector(state, { recipeId: deviceRecipe }),
  );
  const { recipeId, recipeName, coverPhoto } = process ?? {};
  // A recipe that this phone doesn't know runs on another one.
  const knownRecipe = (recipeName && coverPhoto && recipeId) || (isGuidedHere && deviceRecipe);

  const foreign = useForeignCookTexts(deviceId);
  if (!mayEnd || (isGuided && !knownRecipe)) return foreign;
  return {
    title: t(isGuided || isHeld ? 'endRecipe' : 'title'),
    text: t(isGuided || isHeld ? 'endRecipeDescription' : 'description'),
    end() {
      const isOver = sessionId ? wasFollowed && !process : !!probeAddress;
      if (isGuided && knownRecipe) deleteGuidedSession({ recipeId: recipeId || deviceRecipe });
      else if (isHeld) endRecipe({ sessionId });
      else if (!isOver) endCook({ ...own, sessionId: sessionId || undefined });
      onEnd?.();
    },
  };
}
