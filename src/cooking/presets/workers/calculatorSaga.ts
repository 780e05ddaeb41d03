import { calculatorLoadSaga } from './loads';
import { calculatorStartSaga } from './starts';

/** Loads and searches the presets, and starts cooks from them. */
export function* calculatorSaga() {
  yield* calculatorLoadSaga();
  yield* calculatorStartSaga();
}
