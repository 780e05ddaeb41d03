import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { TableOf } from '@/base/tableOf';
import type { CookProcess } from '@/state/process/types';
import {
  GUIDED_COOKING_COMMANDS as COMMANDS,
  type GuidedCookingCommandType,
  GUIDED_COOKING_COMMAND_TYPE as TYPE,
} from './model';
import type { GuidedCookingState } from './types';

type CommandType = GuidedCookingCommandType | typeof COMMANDS.STOP_DEVICE | typeof COMMANDS.FORCE_STOP_TIMER;

const commandTypes: TableOf<(typeof COMMANDS)[keyof typeof COMMANDS], CommandType> = {
  [COMMANDS.STEAM]: TYPE.SMART,
  [COMMANDS.SLOW]: TYPE.SMART,
  [COMMANDS.KEEP_WARM]: TYPE.SMART,
  [COMMANDS.FERMENT]: TYPE.SMART,
  [COMMANDS.PRESSURE]: TYPE.SMART_WAIT,
  [COMMANDS.SEAR_SAUTE]: TYPE.SMART_WAIT,
  [COMMANDS.STOP_DEVICE]: COMMANDS.STOP_DEVICE,
  [COMMANDS.FORCE_STOP_TIMER]: COMMANDS.FORCE_STOP_TIMER,
  [COMMANDS.RELINK_DEVICE]: TYPE.RELINK_DEVICE,
  [COMMANDS.START_COOKING_FUNCTION]: TYPE.NON_SMART,
};

/**
 * Returns the type of a step's command: whether an appliance runs it, and whether the user has to press a button at the
 * appliance.
 */
export const getCommandObjTypes = (command: string): CommandType => commandTypes[command] ?? TYPE.NON_SMART;

interface Stored {
  guidedCookingState: Pick<GuidedCookingState, 'activeRecipes' | 'guidedSessions'>;
  processes: Readonly<Record<string, CookProcess>>;
}

/**
 * Finds stored parts of guided cooks whose other parts are missing, for example because the app ended between two
 * writes:
 * - sessions without a cook, or a second session of the same recipe
 * - cooks without a session
 * - active recipes without a session
 * Ignores cooks that other phones guide, and cooks of recipe documents (`guidedCookingV2`). They never have a session
 * here.
 */
export function findOrphanedGuidedData({ guidedCookingState, processes }: Stored) {
  const { activeRecipes, guidedSessions } = guidedCookingState;
  const whole = new Map<string, string>();
  const guidedIds: string[] = [];
  for (const [guidedId, { recipeId, sessionId = '' }] of Object.entries(guidedSessions)) {
    if (recipeId && !whole.has(recipeId) && processes[sessionId]) whole.set(recipeId, guidedId);
    else guidedIds.push(guidedId);
  }
  const isWhole = (recipeId: string | undefined, guidedId: string) => whole.get(recipeId ?? '') === guidedId;

  const processIds = Object.entries(processes)
    .filter(
      ([key, { type, guidedId, recipeId, engine }]) =>
        type === COOKING_CATEGORY.GUIDED_COOKING &&
        guidedId &&
        !engine &&
        !(isWhole(recipeId, guidedId) && String(guidedSessions[guidedId]?.sessionId) === key),
    )
    .map(([key]) => key);
  const recipeIds = Object.entries(activeRecipes)
    .filter(([recipeId, { guidedId }]) => !isWhole(recipeId, guidedId))
    .map(([recipeId]) => recipeId);
  return { guidedIds, processIds, recipeIds };
}
