import { useState } from 'react';
import { getEndingName } from '@/devices/cooks/endingName';
import { useForeignCookTexts } from '@/devices/sharing/useForeignCookTexts';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppDispatch, useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { endRecipeOrCook, findOccupant, getLoss } from '@/state/process/ending';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { useHideWhen } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { type EndQuestion, getEndWords } from './useEndQuestion';

type Question = DialogProps['EndCookDrawer'];

interface Asked extends EndQuestion {
  /** There is none where the cook isn't the user's to end. */
  end?: () => void;
}

/** The cook that stands in another one's way: what there is to ask, and how to end it. */
export function useEndCook({ deviceId = '', probeAddress, onEnd }: Question): Asked {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const dispatch = useAppDispatch();
  const found = useAppSelector((state) => findOccupant(state, { deviceId, probeAddress }));
  // The question stays about this cook, also when the next one has begun meanwhile.
  const [sessionId] = useState(found);
  const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId }));
  const [wasFollowed] = useState(!!process);
  const isOver = wasFollowed && !process;

  // An oven can cook by a hub's probe.
  const cook = { deviceId: process?.deviceId || deviceId, sessionId };
  const mayEnd = useMayEndCook(cook);
  const loss = useAppSelector((state) => getLoss(state, cook));
  const [name] = useState(() => getEndingName(getStore().getState(), cook));
  // One without its name isn't known here yet.
  const isUnknown = loss === 'recipe' && !!process?.recipeId && !process.recipeName;

  const isForeign = !mayEnd || loss === 'othersRecipe' || isUnknown;
  // Nothing tells whose a cook was that is over.
  const [wasForeign, setForeign] = useState(isForeign);
  if (!isOver && wasForeign !== isForeign) setForeign(isForeign);
  // Somebody has ended it elsewhere. A person who may end it to go on to something else still answers.
  useHideWhen(isOver && (wasForeign || !onEnd));

  const foreign = useForeignCookTexts(deviceId);
  if (wasForeign) return { ...foreign, cancel: t('gotIt') };
  return {
    ...getEndWords(loss),
    name,
    end() {
      const isGone = sessionId ? isOver : !!probeAddress;
      if (!isGone) dispatch(endRecipeOrCook(getStore().getState(), cook));
      onEnd?.();
    },
  };
}
