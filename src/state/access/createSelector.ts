import { createSelectorCreator, lruMemoize, weakMapMemoize } from '@reduxjs/toolkit';

/**
 * Creates selectors that cache one result for each combination of input values. For the selector's own arguments, which
 * include the state, only the latest call is cached: the state changes several times a second, and caching every state
 * would cost more than most selectors do.
 */
export const createSelector = createSelectorCreator({ memoize: weakMapMemoize, argsMemoize: lruMemoize });
