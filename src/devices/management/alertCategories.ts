import { delay, put, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { deviceActionCreators } from '@/state/device/actions';
import { notificationCategoriesSelector } from '@/state/device/selectors';

const LIMIT_MS = 8000;

function* awaitList(): SagaGenerator<void> {
  yield* put(deviceActionCreators.loadNotificationCategories());
  while ((yield* select(notificationCategoriesSelector)).length === 0) {
    yield* take(deviceActionCreators.setDeviceState);
  }
}

/**
 * Waits until the categories of alerts are loaded, from which a recipe's alerts are made. Requests them if there are
 * none yet. Throws if they don't arrive, because the cook would then have no alerts.
 */
export function* awaitAlertCategories(): SagaGenerator<void> {
  if ((yield* select(notificationCategoriesSelector)).length > 0) return;
  const { isLate } = yield* race({ list: awaitList(), isLate: delay(LIMIT_MS) });
  if (isLate) throw Errors.RequestFailed({ message: 'There are no categories of alerts yet' });
}
