import { useAppSelector } from '@/state/access/hooks';
import { netInfoSelector, netInfoTypeSelector } from './selectors';

/**
 * Returns whether the phone uses a cellular network, and of which generation. Views use this to load smaller videos,
 * which saves the user's data.
 */
export function useNetworkInfo() {
  const isCellular = useAppSelector(netInfoTypeSelector) === 'cellular';
  const generation = useAppSelector((state) => netInfoSelector(state).details?.cellularGeneration);
  return { isCellular, cellularGeneration: isCellular ? (generation ?? undefined) : undefined };
}
