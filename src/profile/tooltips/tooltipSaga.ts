import { call, put, race, type SagaGenerator, select, take, takeEvery } from 'typed-redux-saga';
import { checkHasThermometer, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { workerLog } from '@/base/log';
import { authActionCreators } from '@/state/auth/actions';
import { userCreatedAtSelector } from '@/state/auth/selectors';
import { probeSelector } from '@/state/device/probeSelectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { foregroundRecipeIdSelector, subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import {
  tooltipActionCreators as actions,
  TooltipCounterEnum as Counter,
  type TooltipId,
  TooltipIdEnum,
} from '@/state/tooltip/actions';
import { shownTooltipIdsSelector, tooltipCounterTargetCheckSelector } from '@/state/tooltip/selectors';
import { isPlaced, whenPlaced } from '@/ui/shared/tooltip/places';

/** A person who had an account by then has learned where appliances are added. */
const COOK_CONTROL_INTRODUCTION_START_DATE = 1650895811000;

/** Whether the moment of a hint has come; "never" retires it. */
type Judge = (state: RootState) => 'now' | 'later' | 'never';

const dueIf = (isDue: boolean) => (isDue ? 'now' : 'later');

/** Asked each time the screen with the hint comes into view. */
const judges: Partial<Record<TooltipId, Judge>> = {
  [TooltipIdEnum.SmartBar]: (state) => dueIf(checkHasThermometer(uniqueDevicesSelector(state))),
  [TooltipIdEnum.AddingNewAppliance](state) {
    const createdAt = Date.parse(userCreatedAtSelector(state) ?? '');
    return createdAt > COOK_CONTROL_INTRODUCTION_START_DATE ? 'now' : 'never';
  },
};

/** An unliked recipe stays in the map, so that only the very first one counts. */
const judgeFirstLike: Judge = ({ Favorite }) => dueIf(Object.keys(Favorite.likedRecipesMap).length === 1);

/** The toolbar shows what a probe measures; a cooker or an oven has a page of its own for that. */
const judgeLinkedProbe: Judge = (state) => {
  const recipeId = foregroundRecipeIdSelector(state);
  const probeAddress = recipeId && subDeviceIdSelector(state, { recipeId });
  return dueIf(Boolean(probeAddress && probeSelector(state, { probeAddress })));
};

const judgeProbeViews: Judge = (state) =>
  dueIf(tooltipCounterTargetCheckSelector(state, Counter.CookControlEnabledProbeViewed));

const ownCooks: readonly (CookingCategory | undefined)[] = [
  COOKING_CATEGORY.PRESET,
  COOKING_CATEGORY.MANUAL,
  COOKING_CATEGORY.CALCULATOR,
];

const judgeCooks: Judge = (state) => {
  if (tooltipCounterTargetCheckSelector(state, Counter.TargetTemperatureAdjusted)) return 'never';
  return dueIf(tooltipCounterTargetCheckSelector(state, Counter.CookControlThermometerCooks));
};

/** A person who cooks with probes again and again without ever changing a target may not know that it can be changed. */
function* countCook({ type, model_number }: CookProcess): SagaGenerator<void> {
  const id = TooltipIdEnum.TargetTemperatureFunction;
  const state: RootState = yield* select();
  if (shownTooltipIdsSelector(state).includes(id)) return;
  const isKnown = judgeCooks(state) === 'never';
  const counts = thermometerTypes.includes(model_number ?? '') && ownCooks.includes(type);
  if (!isKnown && !counts) return;
  if (!isKnown) yield* put(actions.incrementCounter(Counter.CookControlThermometerCooks));
  yield* consider(id, judgeCooks);
}

/** A hint that is due shows when somebody sees what it points at: before that it would only keep others away. */
function* consider(id: TooltipId, judge: Judge | undefined): SagaGenerator<void> {
  try {
    const state: RootState = yield* select();
    if (!judge || shownTooltipIdsSelector(state).includes(id)) return;
    const moment = judge(state);
    if (moment === 'never') yield* put(actions.addShownTooltipId(id));
    if (moment !== 'now') return;
    if (!isPlaced(id)) {
      const { isGone } = yield* race({
        isPlaced: call(whenPlaced, id),
        isGone: take(authActionCreators.signOutUserSuccess),
      });
      if (isGone || judge(yield* select()) === 'never') return;
    }
    yield* put(actions.setId(id));
  } catch (error) {
    workerLog.error(`Tooltip ${id}:`, error);
  }
}

/** Decides when hints are due. Some views ask for theirs themselves. */
export function* tooltipSaga() {
  yield* takeEvery(favoriteActionCreators.addLikedRecipe, () =>
    consider(TooltipIdEnum.Favorites, judgeFirstLike),
  );
  yield* takeEvery(guidedCookingActions.registerDeviceSuccess, () =>
    consider(TooltipIdEnum.GuidedCookingToolBar, judgeLinkedProbe),
  );
  yield* takeEvery(processActionCreators.startProcess, ({ payload }) => countCook(payload));
  yield* takeEvery(actions.incrementCounter, ({ payload }) =>
    payload === Counter.CookControlEnabledProbeViewed
      ? consider(TooltipIdEnum.InternalTemperatureFunction, judgeProbeViews)
      : undefined,
  );
  yield* takeEvery(actions.triggerTooltip, ({ payload: id }) => consider(id, judges[id]));
}
