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
  // Somebody has ended it elsewhere. A person who wants to go on to something else still answers.
  useHideWhen(wasFollowed && !process && !onEnd);

  // An oven can cook by a hub's probe.
  const cook = { deviceId: process?.deviceId || deviceId, sessionId };
  const mayEnd = useMayEndCook(cook);
  const loss = useAppSelector((state) => getLoss(state, cook));
  const [name] = useState(() => getEndingName(getStore().getState(), cook));
  // One without its name isn't known here yet.
  const isUnknown = loss === 'recipe' && !!process?.recipeId && !process.recipeName;

  const foreign = useForeignCookTexts(deviceId);
  if (!mayEnd || loss === 'othersRecipe' || isUnknown) return { ...foreign, cancel: t('gotIt') };
  return {
    ...getEndWords(loss),
    name,
    end() {
      const isOver = sessionId ? wasFollowed && !process : !!probeAddress;
      if (!isOver) dispatch(endRecipeOrCook(getStore().getState(), cook));
      onEnd?.();
    },
  };
}
