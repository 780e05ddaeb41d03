import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

interface GuidedSessionEnd {
  recipeId: string;
  /** Leaves the guided screen where it is. */
  skipScreenPop?: boolean;
  callback?: () => void;
  /** The alert that says why. */
  triggerErrorCode?: string;
}

/** What an alert of a guided recipe knows of it. */
interface GuidedTarget {
  recipeId?: string;
  guidedId?: string;
  deviceId?: string;
}

/** What the guided pages and their workers tell each other. */
export const UpdateTopLevelKeys = {
  MagicStackGuidedId: 'magicStackGuidedId',
  IngredientVideoSource: 'ingredientVideoSource',
} as const;

type TopLevelValue =
  | { key: typeof UpdateTopLevelKeys.MagicStackGuidedId; value: string }
  | { key: typeof UpdateTopLevelKeys.IngredientVideoSource; value: string | undefined };

export const guidedCookingActions = {
  /** Ends a guided recipe with all that belongs to it, also its cook. */
  deleteGuidedSession: createAction<GuidedSessionEnd>('GUIDED_COOKING_DELETE_GUIDED_SESSION'),
  deleteGuidedSessionSuccess: createAction<true>('GUIDED_COOKING_DELETE_GUIDED_SESSION_SUCCESS'),
  deleteGuidedSessionFailed: createAction<PromiseError>('GUIDED_COOKING_DELETE_GUIDED_SESSION_FAILED'),
  /** Ends the cook of a guided recipe, which goes on. */
  cancelDevice: createAction<{ deviceId: string; guidedId: string }>('GUIDED_COOKING_CANCEL_DEVICE'),
  cancelDeviceSuccess: createAction<true>('GUIDED_COOKING_CANCEL_DEVICE_SUCCESS'),
  cancelDeviceFailed: createAction<PromiseError>('GUIDED_COOKING_CANCEL_DEVICE_FAILED'),
  /** Takes up a recipe again on the cooker that left it. */
  reLinkDevice: createAction<GuidedTarget>('GUIDED_COOKING_RE_LINK_DEVICE'),
  /** Opens a recipe where it stands. A message says so, unless `showSnackBar` is false. */
  pushRecipe: createAction<GuidedTarget & { showSnackBar?: boolean }>('GUIDED_COOKING_PUSH_RECIPE'),
  /** Opens the support's form. */
  pushContactUs: createAction('GUIDED_COOKING_PUSH_CONTACT_US'),
  /** A guided page tells its recipe when it opens, and the empty text when it closes. */
  setForegroundRecipeId: createAction<string>('GUIDED_COOKING_SET_FOREGROUND_RECIPE_ID'),
  updateTopLevelValueByKey: createAction<TopLevelValue>('GUIDED_COOKING_UPDATE_TOP_LEVEL_VALUE_BY_KEY'),
  /** Fetches again what guided recipes are made of. */
  fetchData: createAction('GUIDED_COOKING_FETCH_DATA'),
};
