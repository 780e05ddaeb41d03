import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';

export const recipeActionCreators = {
  getRecipeLikes: createAction('GET_RECIPE_LIKES'),
  getRecipeLikesSuccess: createAction<Record<string, number>>('GET_RECIPE_LIKES_SUCCESS'),
  getRecipeLikesFailed: createAction<PromiseError>('GET_RECIPE_LIKES_FAILED'),
  updateRecipelikes: createAction<{ recipeId: string; likes: number }>('UPDATE_RECIPE_LIKES'),
};
