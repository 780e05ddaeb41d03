import { useEffect, useEffectEvent } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { PageRequests } from '@/state/guidedCooking/model';

type Request<Key extends keyof PageRequests> = NonNullable<PageRequests[Key]>;

/** Answers what a worker or another part of the page asks of it. Each request is taken once. */
export function usePageRequest<Key extends keyof PageRequests>(
  key: Key,
  answer: (request: Request<Key>) => void,
): void {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const request: PageRequests[Key] = useAppSelector(({ GuidedCooking }) => GuidedCooking[key]);
  const take = useEffectEvent((asked: Request<Key>) => {
    const taken: keyof PageRequests = key;
    updateTopLevelValueByKey({ key: taken, value: undefined });
    answer(asked);
  });
  useEffect(() => {
    if (request !== undefined) take(request as Request<Key>);
  }, [request]);
}
