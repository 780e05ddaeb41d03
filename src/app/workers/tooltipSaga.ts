import { put, select, takeEvery } from 'typed-redux-saga';
import { checkHasThermometer } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { userCreatedAtSelector } from '@/state/auth/selectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { favoriteActionCreators } from '@/state/favorite/actions';
import type { RootState } from '@/state/slices';
import { tooltipActionCreators as actions, type TooltipId, TooltipIdEnum } from '@/state/tooltip/actions';
import { shownTooltipIdsSelector } from '@/state/tooltip/selectors';

/** Whoever had an account by then has learned where appliances are added. */
const COOK_CONTROL_INTRODUCTION_START_DATE = 1650895811000;

/** Whether the moment of a hint has come; "never" retires it. */
type Judge = (state: RootState) => 'now' | 'later' | 'never';

/** Asked each time the screen with the hint comes into view. */
const judges: Partial<Record<TooltipId, Judge>> = {
  [TooltipIdEnum.SmartBar]: (state) => (checkHasThermometer(uniqueDevicesSelector(state)) ? 'now' : 'later'),
  [TooltipIdEnum.AddingNewAppliance](state) {
    const createdAt = Date.parse(userCreatedAtSelector(state) ?? '');
    return createdAt > COOK_CONTROL_INTRODUCTION_START_DATE ? 'now' : 'never';
  },
};

/** An unliked recipe stays in the map, so that only the very first one counts. */
const judgeFirstLike: Judge = ({ Favorite }) =>
  Object.keys(Favorite.likedRecipesMap).length === 1 ? 'now' : 'later';

function* consider(id: TooltipId, judge: Judge | undefined) {
  try {
    const state: RootState = yield* select();
    if (!judge || shownTooltipIdsSelector(state).includes(id)) return;
    const moment = judge(state);
    if (moment === 'now') yield* put(actions.setId(id));
    if (moment === 'never') yield* put(actions.addShownTooltipId(id));
  } catch (error) {
    workerLog.error(`Tooltip ${id}:`, error);
  }
}

/** Decides when the hints of the bottom tabs are due. */
export function* tooltipSaga() {
  yield* takeEvery(favoriteActionCreators.addLikedRecipe, () =>
    consider(TooltipIdEnum.Favorites, judgeFirstLike),
  );
  yield* takeEvery(actions.triggerTooltip, ({ payload: id }) => consider(id, judges[id]));
}
