import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

/** The user's changes to the shopping list that the service hasn't confirmed yet. */
export interface BasketChanges {
  /** Whether the user wants to buy an ingredient, keyed by the id of its line in the list. */
  ticks: Record<string, boolean>;
  /** Recipes that the user has removed from the list, keyed by id. */
  removed: Record<string, true>;
}

export interface ShoppingSliceState extends BasketChanges {
  /**
   * The shopping list and its shops, as last loaded from the service. Contains the fields of the service's responses.
   */
  seen: Record<string, unknown>;
}

const initialState: ShoppingSliceState = { ticks: {}, removed: {}, seen: {} };

const slice = createSlice({
  name: 'shopping',
  initialState,
  reducers: {
    see({ seen }, { payload: answer }: PayloadAction<object>) {
      Object.assign(seen, answer);
    },
    tick({ ticks }, { payload: { id, isWanted } }: PayloadAction<{ id: string; isWanted: boolean }>) {
      ticks[id] = isWanted;
    },
    removeRecipe({ removed }, { payload: id }: PayloadAction<string>) {
      removed[id] = true;
    },
    /** Doesn't change the state. A worker sends the changes to the service. */
    sendChanges() {},
    /**
     * Removes changes that the service has confirmed. Keeps an ingredient's change if the user has changed the
     * ingredient again meanwhile.
     */
    removeConfirmedChanges({ ticks, removed }, { payload }: PayloadAction<BasketChanges>) {
      for (const [id, isWanted] of Object.entries(payload.ticks))
        if (ticks[id] === isWanted) delete ticks[id];
      for (const id of Object.keys(payload.removed)) delete removed[id];
    },
  },
});

export const { reducer, actions } = slice;

type State = { Shopping: ShoppingSliceState };

export const hasBasketChangesSelector = ({ Shopping: { ticks, removed } }: State) =>
  Object.keys(ticks).length > 0 || Object.keys(removed).length > 0;
