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
 * Waits for the categories of which a recipe's alerts are made, and asks for them at once if there are none yet. Throws when they
 * don't come: a cook without its alerts would call nobody.
 */
export function* awaitAlertCategories(): SagaGenerator<void> {
  if ((yield* select(notificationCategoriesSelector)).length > 0) return;
  const { isLate } = yield* race({ list: awaitList(), isLate: delay(LIMIT_MS) });
  if (isLate) throw Errors.RequestFailed({ message: 'There are no categories of alerts yet' });
}
