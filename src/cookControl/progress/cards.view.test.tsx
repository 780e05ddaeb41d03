/*
 * Renders the cards for each kind of appliance, and the row with a single cook, as gallery views.
 * The cards get their cooks directly as props, while connection and readings come from the store
 * around them.
 */
import { Provider } from 'react-redux';
import { ClientStatus } from '@/state/wifi/types';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { InProgress } from './InProgress';
import { ProgressListItem } from './ProgressListItem';
import { createCooks, createKitchenState, steak } from './testing';

const now = Date.now();
const cooks = createCooks(now);
const { store } = startTestStore({ state: createKitchenState({ now, cooks }) });

/**
 * Same kitchen without the cloud connection, so the views differ from the connected ones in that
 * alone.
 */
const { store: offline } = startTestStore({
  state: { ...createKitchenState({ now, cooks }), Wifi: { clientStatus: ClientStatus.DISCONNECTED } },
});

/**
 * Shortcut for the connected store, so show('beans') renders the card of that cook in it.
 */
const show = (...ids: (keyof typeof cooks)[]) => showFrom(store, ...ids);
const showFrom = (kitchen: typeof store, ...ids: (keyof typeof cooks)[]) => (
  <Provider store={kitchen}>
    <GalleryPage>
      {ids.map((id) => {
        const process = cooks[id];
        return process && <ProgressListItem key={id} process={process} handleSelectCard={() => undefined} />;
      })}
    </GalleryPage>
  </Provider>
);

testGallery({
  name: 'runningCooks',
  views: {
    cookers: show('beans', 'rice', 'ribs'),
    ovens: show('roast', 'chicken', 'paused', 'pie'),
    disconnected: showFrom(offline, 'beans', 'ribs', 'chicken', 'steak', 'salmon'),
    thermometers: show('steak', 'resting', 'lost', 'salmon'),
  },
  minTexts: 8,
});

/**
 * A store with one cook, because the row lists whatever cooks its store holds.
 */
const { store: oneCook } = startTestStore({
  state: createKitchenState({ now, cooks: { steak: steak(now) } }),
});
const strip = (
  <Provider store={oneCook}>
    <InProgress />
  </Provider>
);
testGallery({ name: 'runningCooks', views: { strip }, minTexts: 7 });
