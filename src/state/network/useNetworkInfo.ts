import { useAppSelector } from '@/state/access/hooks';
import { netInfoSelector, netInfoTypeSelector } from './selectors';

/** Whether to go easy on the user's data plan: videos come smaller over cellular networks. */
export function useNetworkInfo() {
  const isCellular = useAppSelector(netInfoTypeSelector) === 'cellular';
  const generation = useAppSelector((state) => netInfoSelector(state).details?.cellularGeneration);
  return { isCellular, cellularGeneration: isCellular ? (generation ?? undefined) : undefined };
}
