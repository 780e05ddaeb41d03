import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

/** What somebody has done to their list and the service hasn't confirmed, by the ids of its lines. */
export interface ListChanges {
  /** Whether an ingredient is to be bought. */
  ticks: Record<string, boolean>;
  /** Recipes that were taken off. */
  removed: Record<string, true>;
}

export interface ShoppingSliceState extends ListChanges {
  /** The list and its shops as the service last told of them, by the fields of its answers. */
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
    /** For the workers. */
    sendChanges() {},
    /** What was changed anew meanwhile has yet to be heard. */
    forgetChanges({ ticks, removed }, { payload }: PayloadAction<ListChanges>) {
      for (const [id, isWanted] of Object.entries(payload.ticks))
        if (ticks[id] === isWanted) delete ticks[id];
      for (const id of Object.keys(payload.removed)) delete removed[id];
    },
  },
});

export const { reducer, actions } = slice;

type State = { Shopping: ShoppingSliceState };

export const hasChangesSelector = ({ Shopping: { ticks, removed } }: State) =>
  Object.keys(ticks).length > 0 || Object.keys(removed).length > 0;
