import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { DAY_MS } from '@/base/time/days';
import type { QuickPickCookingHistory } from '@/cloud/graphql/documents/cookingHistoryTypes';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { getThermometerResults } from './presetResults';
import { SEPARATOR } from './treePaths';

export interface QuickPick {
  /** Path of the food in the tree of presets. */
  path: string;
  name: string;
  /** Address of the food's picture. */
  icon: string;
}

interface CookedFood {
  foodPath: string;
  /** Path of the preset. */
  resultPath: string;
}

/** A cook this many days ago counts about a third as much as one today. */
const FADING_DAYS = 30;
const MOST_USER_PICKS = 7;
/** If the household has this many picks of its own, no others are shown. */
const ENOUGH_USER_PICKS = 3;

const getText = (value: unknown) => (typeof value === 'string' ? value : '');

/** Returns the presets in the cooking history. Other cooks are left out. */
export function readCookedPresets(
  records: readonly Pick<QuickPickCookingHistory, 'data' | 'created_at'>[],
): (CookedFood & { date: string })[] {
  return records.flatMap(({ data, created_at: date }) => {
    if (!data) return [];
    try {
      const { preset } = JSON.parse(data);
      if (!isRecord(preset)) throw new Error('No preset');
      const foodPath = getText(preset.food_path);
      return foodPath ? [{ foodPath, resultPath: getText(preset.path), date: date ?? '' }] : [];
    } catch (error) {
      systemLog.error('Failed to parse history', error);
      return [];
    }
  });
}

/**
 * Returns each food once, with its latest preset that is in the tree. Foods that were cooked often and recently come
 * first.
 */
export function getFoodPathsToUse(
  entries: readonly (CookedFood & { date: string })[],
  now: number,
  nodes: CalculatorNodes,
): CookedFood[] {
  const counts = new Map<string, number>();
  for (const { foodPath } of entries) counts.set(foodPath, (counts.get(foodPath) ?? 0) + 1);
  // Skip presets that aren't in this tree. They belong to another appliance.
  const known = entries.filter(({ resultPath }) => nodes[resultPath]);
  const latest = known.filter(
    ({ foodPath }, index) => known.findIndex((entry) => entry.foodPath === foodPath) === index,
  );
  return latest
    .map(({ foodPath, resultPath, date }) => {
      const days = (now - Date.parse(date)) / DAY_MS;
      const score = (counts.get(foodPath) ?? 0) * Math.exp(-days / FADING_DAYS);
      return { foodPath, resultPath, score: score || 0 };
    })
    .sort((first, second) => second.score - first.score)
    .map(({ foodPath, resultPath }) => ({ foodPath, resultPath }));
}

export function createQuickPick(path: string, resultNode: CalculatorAppTree | undefined): QuickPick[] {
  if (!resultNode) return [];
  const { name = '', icon } = getThermometerResults(resultNode);
  return [{ path, name, icon: icon ? `${PRESET_ICON_BASE_URL}/${icon}` : '' }];
}

interface Sources {
  nodes: CalculatorNodes;
  history: readonly CookedFood[];
  /** Paths of the foods that the preset tree suggests. */
  defaultPaths: readonly string[];
}

export function getQuickPicks({ nodes, history, defaultPaths }: Sources) {
  const userPicks = history
    .filter(({ foodPath }) => nodes[foodPath])
    .slice(0, MOST_USER_PICKS)
    .flatMap(({ foodPath, resultPath }) => createQuickPick(foodPath, nodes[resultPath]));
  if (userPicks.length >= ENOUGH_USER_PICKS) return { quickPicks: userPicks, showUserPicks: true };

  const paths = Object.keys(nodes);
  const defaultPicks = defaultPaths
    .filter((foodPath) => !userPicks.some(({ path }) => path === foodPath))
    .flatMap((foodPath) => {
      const isBelow = (path: string) => path.startsWith(foodPath + SEPARATOR) && path.endsWith('results');
      return createQuickPick(foodPath, nodes[paths.find(isBelow) ?? '']);
    });
  return { quickPicks: [...userPicks, ...defaultPicks], showUserPicks: false };
}
