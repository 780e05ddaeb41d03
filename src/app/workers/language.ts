import { eventChannel } from 'redux-saga';
import { put, type SagaGenerator, take } from 'typed-redux-saga';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators } from '@/state/device/actions';
import { userClientActionCreators } from '@/state/userClient/actions';

/** Loads the stored texts from the cloud again, and sends the cloud the new language for its messages to this phone. */
function* reloadTexts(): SagaGenerator<void> {
  yield* put(deviceActionCreators.loadDeviceCategories());
  yield* put(deviceActionCreators.loadCategories());
  yield* put(deviceActionCreators.loadModels());
  yield* put(deviceActionCreators.loadNotificationCategories());
  yield* put(userClientActionCreators.handleUserClients());
}

export function* watchLanguageChanges(): SagaGenerator<void> {
  const languages = eventChannel<string>((emit) => i18n.onChange(() => emit(i18n.language)));
  try {
    while (true) {
      yield* take(languages);
      yield* reloadTexts();
    }
  } finally {
    languages.close();
  }
}
