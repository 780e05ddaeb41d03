import { systemLog } from '@/base/log';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { deviceInfoSelector } from '@/state/app/selectors';
import { appRatingActionCreators } from '@/state/appRating/actions';
import {
  hasEnoughPointsToRate,
  isAppInstalledLongEnough,
  ratingWasNotShownRecently,
} from '@/state/appRating/rules';
import { userIdSelector } from '@/state/auth/selectors';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { RootState } from '@/state/slices';

interface RatingOptions {
  /** Whether to ask for a review even while an appliance is cooking. */
  ignoreCookingSession?: boolean;
}

function isGoodMoment(state: RootState, { ignoreCookingSession = false }: RatingOptions): boolean {
  const { shouldIgnoreRating, coreTasksAccomplished, ratingAttempt } = state.AppRating;
  const now = Date.now();
  return (
    Boolean(userIdSelector(state)) &&
    hasEnoughPointsToRate(coreTasksAccomplished) &&
    isAppInstalledLongEnough(deviceInfoSelector(state).FIRST_INSTALL_TIME, now) &&
    ratingWasNotShownRecently(ratingAttempt.timestamp, now) &&
    (ignoreCookingSession || Object.keys(uniqueProcessesSelector(state)).length === 0) &&
    !shouldIgnoreRating
  );
}

/** Shows the store's review prompt. Returns what went wrong, or undefined. */
async function showReviewPrompt(): Promise<string | undefined> {
  try {
    const { isAvailableAsync, requestReview } = await import('expo-store-review');
    if (!(await isAvailableAsync())) return 'rating_not_available';
    await requestReview();
    return undefined;
  } catch (error) {
    systemLog.error('The review prompt failed:', error);
    return (error instanceof Error && error.message) || 'unknown_error';
  }
}

/** Shows the app store's review prompt if this is a good moment. Every attempt counts, even if no prompt appeared. */
export async function handleAppRating(options: RatingOptions = {}): Promise<void> {
  const { getState, dispatch } = getStore();
  if (!isGoodMoment(getState(), options)) return;
  const error = await showReviewPrompt();
  const state = getState();
  const { coreTasksAccomplished, ratingAttempt } = state.AppRating;
  const { FIRST_INSTALL_TIME, APP_VERSION } = deviceInfoSelector(state);
  logEvent(error ? 'app_rating.rating_attempt.failed' : 'app_rating.rating_attempt.success', {
    tasks_accomplished: coreTasksAccomplished,
    screen_name: screenLocationSelector(state) ?? '',
    attempt_count: (ratingAttempt.attemptCount ?? 0) + 1,
    app_installed_time: FIRST_INSTALL_TIME,
    ...(error && { error }),
  });
  dispatch(appRatingActionCreators.setRatingAttempt({ timestamp: Date.now(), appVersion: APP_VERSION }));
}

const appRating = { handleAppRating };

export const useAppRating = () => appRating;
