import { useState } from 'react';
import { getNameForEndPrompt } from '@/devices/cooks/getNameForEndPrompt';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useForeignCookTexts } from '@/devices/sharing/useForeignCookTexts';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { findActiveCookId, getCookEndScope, getEndRecipeOrCookAction } from '@/state/process/ending';
import { isCookEndingSelector, uniqueProcessSelector } from '@/state/process/selectors';
import { useHideDialogWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { type EndConfirmation, getEndQuestionTexts } from './useEndConfirmation';

type DrawerParams = DialogProps['EndCookDrawer'];

interface EndCookConfirmation extends EndConfirmation {
  /** Undefined if the user may not end the cook. */
  end?: () => void;
}

/**
 * Returns the question whether to end the cook that occupies an appliance or a probe, and the function that ends it.
 */
export function useEndCook({ deviceId = '', probeAddress, onEnd }: DrawerParams): EndCookConfirmation {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const dispatch = useAppDispatch();
  const found = useAppSelector((state) => findActiveCookId(state, { deviceId, probeAddress }));
  // Keep the question about this cook, even if another one has started meanwhile.
  const [sessionId] = useState(found);
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const [wasFollowed] = useState(!!process);
  const isOver = wasFollowed && !process;

  // Use the appliance of the cook. It may be an oven that uses the hub's probe.
  const cook = { deviceId: process?.deviceId || deviceId, sessionId };
  const mayEnd = useCanEndCook(cook);
  const endScope = useAppSelector((state) => getCookEndScope(state, cook));
  const [name] = useState(() => getNameForEndPrompt(getStore().getState(), cook));
  // Whether this phone doesn't know the recipe yet. The recipe's name is missing then.
  const isUnknown = endScope === 'recipe' && !!process?.recipeId && !process.recipeName;

  const isForeign = !mayEnd || endScope === 'othersRecipe' || isUnknown;
  // Keep the last value when the cook is over, because its owner can't be determined any more.
  const [wasForeign, setForeign] = useState(isForeign);
  if (!isOver && wasForeign !== isForeign) setForeign(isForeign);
  // Close the question if the cook has ended elsewhere. It stays open if the user wants to start something else
  // afterwards.
  useHideDialogWhen(isOver && (wasForeign || !onEnd));

  const foreign = useForeignCookTexts(deviceId);
  if (wasForeign) return { ...foreign, cancel: t('gotIt') };
  return {
    ...getEndQuestionTexts(endScope),
    name,
    end() {
      const hasEnded = sessionId ? isOver : !!probeAddress;
      const isEnding = isCookEndingSelector(getStore().getState(), cook);
      if (!hasEnded && !isEnding) dispatch(getEndRecipeOrCookAction(getStore().getState(), cook));
      onEnd?.();
    },
  };
}
