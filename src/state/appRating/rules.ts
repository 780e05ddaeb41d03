import { DAY_MS } from '@/base/time/days';
import { type AppRatingCoreTask, AppRatingCoreTaskEnum } from './actions';

type Counts = Readonly<Partial<Record<AppRatingCoreTask, number>>>;

const POINTS: Record<AppRatingCoreTask, number> = {
  [AppRatingCoreTaskEnum.CookingSessionStarted]: 2,
  [AppRatingCoreTaskEnum.GoodRecipeRating]: 2,
  [AppRatingCoreTaskEnum.SavedRecipe]: 1,
  [AppRatingCoreTaskEnum.AddedRecipeToCart]: 1,
};
const ENOUGH_POINTS = 6;

const INSTALLED_DAYS = 7;
const PAUSE_DAYS = 60;

export function calculateTotalPoints(counts: Counts): number {
  return Object.values(AppRatingCoreTaskEnum).reduce(
    (total, task) => total + (counts[task] ?? 0) * POINTS[task],
    0,
  );
}

export const hasEnoughPointsToRate = (counts: Counts) => calculateTotalPoints(counts) >= ENOUGH_POINTS;

export const isAppInstalledLongEnough = (installedAt: number | undefined, now: number) =>
  !!installedAt && now - installedAt >= INSTALLED_DAYS * DAY_MS;

/** Whether the review prompt was last shown long enough ago, or never. */
export const ratingWasNotShownRecently = (shownAt: number | undefined, now: number) =>
  !shownAt || now - shownAt >= PAUSE_DAYS * DAY_MS;
