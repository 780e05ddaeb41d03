import { useEffect, useMemo, useState } from 'react';
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { GetQuickPicksCookingHistoryDocument } from '@/cloud/graphql/documents/cookingHistory';
import { useQuery } from '@/cloud/graphql/hooks';
import { useAppSelector } from '@/state/access/hooks';
import { treeQuickPicksSelector } from '@/state/calculator/selectors';
import type { CalculatorNodes } from '@/state/calculator/types';
import { modelNumberSelector } from '@/state/device/selectors';
import { getFoodPathsToUse, getQuickPicks, readCookedPresets } from './quickPicks';

const PRESET_COOKS = [COOKING_CATEGORY.CALCULATOR, COOKING_CATEGORY.PRESET];
const LATEST_COOKS = 50;
/** Time in ms to wait for the quick picks before showing the presets without them. */
const LONGEST_WAIT_MS = 2000;

/** Returns all models that have the same presets as this one. */
const getModels = (modelNumber: string) =>
  [thermometerTypes, smartToafTypes].find((models) => models.includes(modelNumber)) ?? [];

/** Returns the query for the household's latest cooks with presets on this kind of appliance. */
export const getLatestCooksQuery = (modelNumber: string) => ({
  query: GetQuickPicksCookingHistoryDocument,
  variables: { limit: LATEST_COOKS, model_number: [...getModels(modelNumber)], type: PRESET_COOKS },
});

/** Returns the foods to show above an appliance's presets. */
export function useQuickPicks({ deviceId, nodes }: { deviceId: string; nodes: CalculatorNodes }) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const defaultPaths = useAppSelector((state) => treeQuickPicksSelector(state, { deviceId }));
  const { query, variables } = getLatestCooksQuery(modelNumber);
  const { data, loading } = useQuery(query, { variables, freshness: 'currentLater' });
  const [now] = useState(Date.now);
  const records = data?.cookingHistory?.cooking_history;
  const history = useMemo(
    () => getFoodPathsToUse(readCookedPresets(records ?? []), now, nodes),
    [records, now, nodes],
  );
  const picks = useMemo(
    () => getQuickPicks({ nodes, history, defaultPaths }),
    [nodes, history, defaultPaths],
  );
  const [isStillWaiting, setStillWaiting] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setStillWaiting(false), LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  return { ...picks, isFirstTimeLoading: loading && !data && isStillWaiting };
}
