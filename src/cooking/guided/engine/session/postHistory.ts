/*
 * Turns a guided cook into a history entry and hands it to the store as an action. The recipe is
 * cut down to the fields that an entry keeps, then joined with the appliance, the session and the
 * optional temperature and probe.
 */
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceSelector, getApplianceName } from '@/state/device/selectors';
import { historyActionCreators } from '@/state/history/actions';
import type { Recipe } from '@/state/recipe/types';

/**
 * A missing name or difficulty becomes an empty string and a missing device list an empty array.
 * The other fields are copied as they are, so they can be undefined.
 */
const createGCHistoryPayload = (recipe: Recipe) => ({
  name: recipe.name ?? '',
  devices: (recipe.devices ?? []).map(({ name, model_number, category_id }) => ({
    name,
    model_number,
    category_id,
  })),
  difficulty_level: recipe.difficulty_level ?? '',
  yield_number: recipe.yield_number,
  yield_type: recipe.yield_type,
  total_time: recipe.total_time,
  active_time: recipe.active_time,
  cover_photo: recipe.cover_photo,
  recipe_id: recipe.recipe_id,
  appliance: recipe.appliance,
});

interface GuidedCook {
  recipe: Recipe;
  deviceId: string;
  /**
   * Stays a string for cookers too, although registerDevice stores it as a number in their device
   * record.
   */
  sessionId: string;
  /** In °F. */
  targetTemp?: number;
  probeAddress?: string;
  /** Whether the history may already have this entry. */
  isRepeated?: boolean;
}

/** Adds a guided cook to the user's history. Failures are only logged. */
export const postHistory: (cook: GuidedCook) => SagaGenerator<void> = withErrorLogging(
  'postHistory error:',
  function* ({ recipe, deviceId, sessionId, targetTemp, probeAddress, isRepeated }: GuidedCook) {
    // The empty object stands in for an appliance that is no longer in the store.
    const data = {
      ...createGCHistoryPayload(recipe),
      device_id: deviceId,
      device_name: getApplianceName((yield* select(deviceSelector, { deviceId })) ?? {}),
      session_id: sessionId,
      target_temp: targetTemp,
      probe_address: probeAddress,
    };
    const type = COOKING_CATEGORY.GUIDED_COOKING;
    yield* put(historyActionCreators.postHistory({ type, data, isRepeated }));
  },
);
