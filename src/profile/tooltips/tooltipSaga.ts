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
import { awaitVisibleTooltipTarget, isTooltipTargetVisible } from '@/ui/shared/tooltip/visibleTargets';

/**
 * Time when Cook Control was introduced, in ms since 1970. Users with an older account already know where to add
 * appliances.
 */
const COOK_CONTROL_INTRODUCTION_START_DATE = 1650895811000;

/** Returns when to show a hint. 'never' means that the user no longer needs it. */
type DueCheck = (state: RootState) => 'now' | 'later' | 'never';

const dueIf = (isDue: boolean) => (isDue ? 'now' : 'later');

/** Checks for hints that belong to a screen, keyed by hint. Called each time the screen becomes visible. */
const dueChecks: Partial<Record<TooltipId, DueCheck>> = {
  [TooltipIdEnum.SmartBar]: (state) => dueIf(checkHasThermometer(uniqueDevicesSelector(state))),
  [TooltipIdEnum.AddingNewAppliance](state) {
    const createdAt = Date.parse(userCreatedAtSelector(state) ?? '');
    return createdAt > COOK_CONTROL_INTRODUCTION_START_DATE ? 'now' : 'never';
  },
};

/** Recipes stay in the map when their like is removed. The hint is therefore only due for the very first like. */
const checkFirstLike: DueCheck = ({ Favorite }) => dueIf(Object.keys(Favorite.likedRecipesMap).length === 1);

/**
 * The hint about the toolbar is only due if a probe is linked. The toolbar shows the probe's readings, while cookers
 * and ovens have their own page.
 */
const checkLinkedProbe: DueCheck = (state) => {
  const recipeId = foregroundRecipeIdSelector(state);
  const probeAddress = recipeId && subDeviceIdSelector(state, { recipeId });
  return dueIf(Boolean(probeAddress && probeSelector(state, { probeAddress })));
};

const checkProbeViews: DueCheck = (state) =>
  dueIf(tooltipCounterTargetCheckSelector(state, Counter.CookControlEnabledProbeViewed));

const ownCooks: readonly (CookingCategory | undefined)[] = [
  COOKING_CATEGORY.PRESET,
  COOKING_CATEGORY.MANUAL,
  COOKING_CATEGORY.CALCULATOR,
];

const checkCooks: DueCheck = (state) => {
  if (tooltipCounterTargetCheckSelector(state, Counter.TargetTemperatureAdjusted)) return 'never';
  return dueIf(tooltipCounterTargetCheckSelector(state, Counter.CookControlThermometerCooks));
};

/**
 * Counts cooks with probes. A user who cooks with them often, but never changes a target, may not know that this is
 * possible.
 */
function* countCook({ type, model_number }: CookProcess): SagaGenerator<void> {
  const id = TooltipIdEnum.TargetTemperatureFunction;
  const state: RootState = yield* select();
  if (shownTooltipIdsSelector(state).includes(id)) return;
  const isKnown = checkCooks(state) === 'never';
  const isCounted = thermometerTypes.includes(model_number ?? '') && ownCooks.includes(type);
  if (!isKnown && !isCounted) return;
  if (!isKnown) yield* put(actions.incrementCounter(Counter.CookControlThermometerCooks));
  yield* showIfDue(id, checkCooks);
}

/**
 * Shows a hint if it is due and the view to which it points is visible. A hint without a visible view waits, because it
 * would block the other hints.
 */
function* showIfDue(id: TooltipId, check: DueCheck | undefined): SagaGenerator<void> {
  try {
    const state: RootState = yield* select();
    if (!check || shownTooltipIdsSelector(state).includes(id)) return;
    const moment = check(state);
    if (moment === 'never') yield* put(actions.addShownTooltipId(id));
    if (moment !== 'now') return;
    if (!isTooltipTargetVisible(id)) {
      const { isGone } = yield* race({
        isPlaced: call(awaitVisibleTooltipTarget, id),
        isGone: take(authActionCreators.signOutUserSuccess),
      });
      if (isGone || check(yield* select()) === 'never') return;
    }
    yield* put(actions.setId(id));
  } catch (error) {
    workerLog.error(`Tooltip ${id}:`, error);
  }
}

/** Shows hints when they are due. Some views request their own hints. */
export function* tooltipSaga() {
  yield* takeEvery(favoriteActionCreators.addLikedRecipe, () =>
    showIfDue(TooltipIdEnum.Favorites, checkFirstLike),
  );
  yield* takeEvery(guidedCookingActions.registerDeviceSuccess, () =>
    showIfDue(TooltipIdEnum.GuidedCookingToolBar, checkLinkedProbe),
  );
  yield* takeEvery(processActionCreators.startProcess, ({ payload }) => countCook(payload));
  yield* takeEvery(actions.incrementCounter, ({ payload }) =>
    payload === Counter.CookControlEnabledProbeViewed
      ? showIfDue(TooltipIdEnum.InternalTemperatureFunction, checkProbeViews)
      : undefined,
  );
  yield* takeEvery(actions.triggerTooltip, ({ payload: id }) => showIfDue(id, dueChecks[id]));
}
