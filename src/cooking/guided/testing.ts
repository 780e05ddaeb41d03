/*
 * Builds test data for guided cooking: recipes in the app's format, made from the simulator's
 * recipe book, and a state in which a kitchen follows such a recipe. A doneness command can be
 * created first and handed to the recipe, which puts it into its only section. The finished recipe
 * then goes into the kitchen state, where its number of steps sets the length of the session's
 * progress. The ids in the state are fixed and exported, so tests can pass the same ones to
 * selectors.
 */
import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { buildGuidedSession } from '@/state/guidedCooking/session';
import { createGuidedCookingV2Session, linkDevice } from '@/state/guidedCookingV2/session';
import type { Recipe, RecipeCommand } from '@/state/recipe/types';
import { toSvg } from '../../../scripts/pictures/kit/drawing.ts';
import { recipeBook } from '../../../simulator/content/cookbook/book.ts';
import { type RecipeSketch, stepsOf } from '../../../simulator/content/cookbook/sketch.ts';
import { drawings } from '../../../simulator/content/pictures/drawings.ts';

/**
 * Units that aren't listed, such as 'piece', get no abbreviation.
 */
const units: Record<string, string | undefined> = {
  cup: 'c',
  tablespoon: 'tbsp',
  gram: 'g',
  teaspoon: 'tsp',
};

/**
 * For each level, the part of its drawing's name that varies, and its target temperature in °F.
 * The steps of 10 degrees matter, because the cooking time is calculated from them.
 */
const levels = {
  Rare: ['st_rare', 125],
  'Medium Rare': ['st_medrare', 135],
  Medium: ['st_med', 145],
  'Medium Well': ['st_medwell', 155],
  'Well Done': ['st_welldone', 165],
} as const;
type Level = keyof typeof levels;

/**
 * Returns the command that asks for a steak's doneness. Medium is the chef's pick, and each level takes a minute longer
 * than the one before.
 */
export const createDonenessCommand = (...names: Level[]): RecipeCommand => ({
  command: 'set_doneness',
  properties: {
    doneness_list: names.map((doneness) => {
      const [picture, target_temp] = levels[doneness];
      const drawing = drawings[`img_${picture}_03`];
      // Rare takes 600 s. Medium Rare is 10 degrees higher and takes 600 + 6 * 10 = 660 s, and
      // Well Done takes 600 + 6 * 40 = 840 s. A level without a drawing has an undefined image.
      return {
        doneness,
        image: drawing && `data:image/svg+xml,${encodeURIComponent(toSvg(drawing))}`,
        target_temp,
        total_time: 600 + 6 * (target_temp - 125),
        is_chef_pick: doneness === 'Medium',
        is_usda_approved: target_temp >= 145,
      };
    }),
  },
});

/**
 * Returns a recipe of the simulated recipes service, in the app's format. Each ingredient belongs to the step that
 * mentions it.
 */
export function createRecipe(id: string, doneness?: RecipeCommand): Recipe {
  // The id has to be one from the recipe book. The cast only tells the compiler so, and nothing
  // checks it at run time.
  const sketch = recipeBook.find((recipe) => recipe.id === id) as RecipeSketch;
  const texts = stepsOf(sketch).map(({ text }) => text);
  // Searches for the last word of the name, so 'olive oil' is found by 'oil'. Only the step's text
  // is put in lower case, so the name has to be in lower case already. The first match wins, and
  // an ingredient that no step mentions goes to step 0, because `findIndex` then returns -1.
  const findStep = (ingredient: string) => {
    const lastWord = ingredient.split(' ').at(-1) ?? '';
    return Math.max(
      0,
      texts.findIndex((text) => text.toLowerCase().includes(lastWord)),
    );
  };
  const ingredients = sketch.ingredients.map(([quantity, unit, name, remark = ''], index) => {
    // Splits whole numbers from fractions: '1 1/2' gives the amount '1' and the fraction '1/2',
    // while '1/2' alone leaves the amount undefined.
    const parts = quantity.split(' ');
    return {
      ingredient_recipe_id: `line-${index}`,
      ingredient_id: name.replaceAll(' ', '-'),
      name,
      amount: parts.find((part) => !part.includes('/')),
      fraction: parts.find((part) => part.includes('/')),
      unit: unit === 'piece' ? undefined : unit,
      unit_abbreviation: units[unit],
      additional_info: remark,
      is_main: 0 as const,
      step: findStep(name),
    };
  });
  // The steps list their ingredients by the index found above, so each ingredient line appears in
  // one step. Without a doneness command the section's actions stay undefined.
  return {
    recipe_id: id,
    name: sketch.name,
    device_used: 'TV11',
    yield_number: sketch.portions ?? null,
    has_precooked_ingredients: 0,
    cuisines: [],
    tags: [],
    meals: [],
    diets: [],
    howtos: [],
    tools: [],
    devices: [{ model_number: 'TV11' }],
    ingredient_sections: [],
    ingredients,
    steps: texts.map((description, index) => ({
      step_id: `step-${index}`,
      step_number: index + 1,
      section_id: 'cook',
      description,
      has_timer: 0,
      smart: 0,
      ingredients: ingredients.filter(({ step }) => step === index).map((line) => line.ingredient_recipe_id),
    })),
    sections: [
      {
        section_id: 'cook',
        section_recipe_id: `${id}-cook`,
        sections_recipes_actions: doneness && [{ value: doneness }],
      },
    ],
  };
}

interface Kitchen {
  recipe: Recipe;
  /** Number of completed steps. */
  done?: number;
  /** Whether the oven hasn't started to cook for the recipe. */
  isIdle?: boolean;
}

/**
 * `guidedId` is also the id of the oven's process and of its cooking session, which ties the cook
 * to the recipe.
 */
export const guidedIds = { recipeId: 'recipe', guidedId: 'guided', deviceId: 'oven' };

/** Returns the app's state with an oven that follows a recipe, a cooker under pressure, and a probe in a steak. */
export function createGuidedKitchenState({ recipe, done = 0, isIdle = false }: Kitchen) {
  const { recipeId, guidedId, deviceId } = guidedIds;
  const settings = { method_id: 'bake', cooking_method: 'METHOD_BAKE', target_cavity_temp: 350 };
  // Added to the process only if the oven isn't idle. Otherwise `false` is spread, which adds
  // nothing: the process still exists, but without a session.
  const cook = {
    applianceSession: { state: ApplianceSessionState.COOKING, state_remaining_time: 1500, settings },
    cookingSessions: [{ session_id: guidedId, method_id: 'bake' }],
  };
  // With `done` at 2, a recipe of four steps has the progress true, true, false, false. The oven
  // belongs to the session in `GuidedCooking`, the hub and its probe to the one in
  // `GuidedCookingV2`. The probe's 134.5 lies below the removal temperature of 140, so the steak
  // isn't ready yet.
  return {
    Device: {
      uniqueDevices: {
        [deviceId]: {
          device_id: deviceId,
          category_id: SMART_TOAF_CATEGORY,
          device: { model_number: 'TV11', device_name: 'Oven & Co.' },
          is_wifi_connected: true,
        },
        cooker: {
          device_id: 'cooker',
          category_id: SMART_COOKER_CATEGORY,
          device: { model_number: 'TP21-6-WIFI', device_name: 'Big pot' },
          is_wifi_connected: true,
          state: {
            cooking_method: COOKING_METHOD.PRESSURE,
            operating_state: OPERATING_STATE.BUILD_PRESSURE,
            pres_level: 1,
            cooking_time: 3900,
          },
        },
        hub: {
          device_id: 'hub',
          category_id: SMART_THERMOMETER_CATEGORY,
          device: { model_number: 'TV12' },
          is_wifi_connected: true,
        },
      },
      accessories: {
        probes: {
          probe: {
            address: 'probe',
            name: 'Probe 1',
            number: 1,
            is_active: true,
            battery_level: 80,
            internal_temp: 134.5,
          },
        },
      },
    },
    Process: {
      uniqueProcesses: { [guidedId]: { sessionId: guidedId, deviceId, ...(!isIdle && cook) } },
    },
    GuidedCooking: {
      foregroundRecipeId: recipeId,
      activeRecipes: { [recipeId]: { recipeId, guidedId, deviceTypes: [] } },
      guidedSessions: {
        [guidedId]: buildGuidedSession({
          guidedId,
          recipeId,
          recipe,
          progress: recipe.steps.map((_, index) => index < done),
        }),
      },
    },
    GuidedCookingV2: {
      session: {
        ...createGuidedCookingV2Session({}),
        connectedDevice: {
          ...linkDevice('hub', 'TV12', 'connected'),
          selectedProbe: { address: 'probe', name: 'Probe 1' },
          probeSettings: { targetTempF: 145, removeTempF: 140 },
        },
      },
    },
  };
}
