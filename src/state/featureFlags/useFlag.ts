import { useAppSelector } from '@/state/access/hooks';
import { type FeatureFlagName, selectFeatureFlagByName } from './slice';

export function useFlag(name: FeatureFlagName): boolean {
  return useAppSelector((state) => selectFeatureFlagByName(state, name)?.enabled ?? false);
}
