import { createSelectorCreator, lruMemoize, weakMapMemoize } from '@reduxjs/toolkit';

/**
 * Keeps a result for each combination of inputs. Of the arguments only the last are remembered: appliances make a
 * new state several times a second, and a memory of each would cost more than most selectors do.
 */
export const createSelector = createSelectorCreator({ memoize: weakMapMemoize, argsMemoize: lruMemoize });
