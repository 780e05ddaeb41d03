import { onAppStateChange } from '@/platform/appState';
import { providePermissionDialogCheck } from '@/platform/appState/useAppStateChanged';
import { provideStore } from '@/state/access/store';
import { checkRequestingPermissions } from '@/state/app/permissionRequests';
import { type RootState, slices } from '@/state/slices';
import { createStore } from './createStore';
import { failRequests } from './failRequests';
import { loadWorkers } from './loadWorkers';
import { createPersistor } from './persistence';
import { rootSaga } from './rootSaga';

const created = createStore<RootState>(slices);

export const store = created.store;
// Provide the store first: workers may use it as soon as they start.
provideStore(store);
providePermissionDialogCheck(checkRequestingPermissions);
const early = created.hold();
loadWorkers(
  (families) => {
    created.run(rootSaga, families);
    early.release();
  },
  () => failRequests(early.withdraw, store.dispatch),
);

/** Does nothing until the storage migration calls its `persist()`. */
export const persistor = createPersistor(store, slices);

// Write pending changes when the app leaves the foreground: the phone may then end the app without notice.
onAppStateChange((state) => {
  if (state !== 'active') persistor.flush();
});
