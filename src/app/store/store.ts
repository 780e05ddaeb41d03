import { onAppStateChange } from '@/platform/appState';
import { providePermissionDialogCheck } from '@/platform/appState/useAppStateChanged';
import { provideStore } from '@/state/access/store';
import { checkRequestingPermissions } from '@/state/app/permissionRequests';
import { type RootState, slices } from '@/state/slices';
import { createStore } from './createStore';
import { loadFamilies } from './loadFamilies';
import { createPersistor } from './persistence';
import { refuseRequests } from './refuseRequests';
import { rootSaga } from './rootSaga';

const created = createStore<RootState>(slices);

export const store = created.store;
// Workers may ask for the store as soon as they start.
provideStore(store);
providePermissionDialogCheck(checkRequestingPermissions);
const early = created.hold();
loadFamilies(
  (families) => {
    created.run(rootSaga, families);
    early.release();
  },
  () => refuseRequests(early.withdraw, store.dispatch),
);

/** Waits for its `persist()`, which the storage migration calls. */
export const persistor = createPersistor(store, slices);

// From the background the phone may end the app without a word.
onAppStateChange((state) => {
  if (state !== 'active') persistor.flush();
});
