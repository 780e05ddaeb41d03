import { useEffect, useEffectEvent } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { PageRequests } from '@/state/guidedCooking/model';

type Request<Key extends keyof PageRequests> = NonNullable<PageRequests[Key]>;

/** Handles requests that workers or other parts of the page leave in the store. Each request is handled once. */
export function usePageRequest<Key extends keyof PageRequests>(
  key: Key,
  answer: (request: Request<Key>) => void,
): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const request: PageRequests[Key] = useAppSelector(({ GuidedCooking }) => GuidedCooking[key]);
  const take = useEffectEvent((requestValue: Request<Key>) => {
    const handledKey: keyof PageRequests = key;
    updateTopLevelValueByKey({ key: handledKey, value: undefined });
    answer(requestValue);
  });
  useEffect(() => {
    if (request !== undefined) take(request as Request<Key>);
  }, [request]);
}
