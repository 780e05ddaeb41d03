import { useEffect, useEffectEvent } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { GuidedPageRequests } from '@/state/guidedCooking/model';

type Request<Key extends keyof GuidedPageRequests> = NonNullable<GuidedPageRequests[Key]>;

/** Handles requests that workers or other parts of the page leave in the store. Each request is handled once. */
export function usePageRequest<Key extends keyof GuidedPageRequests>(
  key: Key,
  answer: (request: Request<Key>) => void,
): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const request: GuidedPageRequests[Key] = useAppSelector(({ GuidedCooking }) => GuidedCooking[key]);
  const take = useEffectEvent((requestValue: Request<Key>) => {
    const handledKey: keyof GuidedPageRequests = key;
    updateTopLevelValueByKey({ key: handledKey, value: undefined });
    answer(requestValue);
  });
  useEffect(() => {
    if (request !== undefined) take(request as Request<Key>);
  }, [request]);
}
