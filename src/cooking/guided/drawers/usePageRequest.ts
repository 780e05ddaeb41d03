import { useEffect, useEffectEvent } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { RootState } from '@/state/slices';

type PageRequest =
  'probeButtonDrawerUpdateRequest' | 'temperatureStatusDrawerUpdateRequest' | 'scaleDrawerUpdateRequest';

/** Answers what a card of the toolbar asks of the page. Each request is taken once. */
export function usePageRequest(key: PageRequest, answer: () => void): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const isAsked = useAppSelector(({ GuidedCooking }: RootState) => !!GuidedCooking[key]);
  const take = useEffectEvent(() => {
    updateTopLevelValueByKey({ key, value: undefined });
    answer();
  });
  useEffect(() => {
    if (isAsked) take();
  }, [isAsked]);
}
