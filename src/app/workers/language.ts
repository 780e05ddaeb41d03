import { eventChannel } from 'redux-saga';
import { put, type SagaGenerator, take } from 'typed-redux-saga';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators } from '@/state/device/actions';
import { userClientActionCreators } from '@/state/userClient/actions';

/** What the cloud says in words is stored, and so is the language in which it writes to this phone. */
function* askAnew(): SagaGenerator<void> {
  yield* put(deviceActionCreators.loadDeviceCategories());
  yield* put(deviceActionCreators.loadCategories());
  yield* put(deviceActionCreators.loadModels());
  yield* put(deviceActionCreators.loadNotificationCategories());
  yield* put(userClientActionCreators.handleUserClients());
}

/** Somebody may choose another language for the phone while the app lives on, and food cooks. */
export function* followLanguage(): SagaGenerator<void> {
  const languages = eventChannel<string>((emit) => i18n.onChange(() => emit(i18n.language)));
  try {
    while (true) {
      yield* take(languages);
      yield* askAnew();
    }
  } finally {
    languages.close();
  }
}
