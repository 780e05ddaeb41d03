import { calculatorLoadSaga } from './loads';

/** Loads and searches the presets, and starts cooks from them. */
export function* calculatorSaga() {
  yield* calculatorLoadSaga();
}
