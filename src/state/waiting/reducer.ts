/** By slice and field: records by their ids. */
type Kept = Record<string, Record<string, Record<string, unknown>>>;

/** What people who aren't signed in have left here, by their ids. It is written where they leave and come back. */
export interface WaitingSliceState {
  byPerson: Record<string, Kept>;
}

const initialState: WaitingSliceState = { byPerson: {} };

export const waitingReducer = (state: WaitingSliceState = initialState): WaitingSliceState => state;
