import { useEffect } from 'react';
import { watchReachedRecipeSteps } from '@/cooking/guided/engine/thermometer/watchReachedRecipeSteps';
import { getStore } from '@/state/access/store';

export function useThermometerEventProcessor(): void {
  useEffect(() => watchReachedRecipeSteps(getStore()), []);
}
