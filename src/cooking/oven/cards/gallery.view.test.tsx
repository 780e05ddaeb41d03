/*
 * Renders the oven's cards with French texts in five named gallery views, and checks separately
 * that a cook step's buttons fit a narrow phone. Every view wraps its cards in Kitchen, which
 * supplies a Redux store and the gallery page around them. The cards receive ids as props, so
 * these ids have to match the keys in Kitchen's state: four ovens and the recipe "pie". The prop
 * objects above the gallery are shared between views, and the views override single fields of
 * them.
 */
import { type ReactNode, useState } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { DeviceError, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { createRecipe } from '@/cooking/guided/testing';
import type { DeviceRecord } from '@/state/device/types';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { findBrokenWords } from '@/testing/textSize';
import { CookStatusCard } from './CookStatusCard';
import { CookStepCard } from './CookStepCard';
import { GuidedCookingInProgress } from './GuidedCookingInProgress';
import { OvenCard } from './OvenCard';
import { OvenConnectionStatusCard } from './OvenConnectionStatusCard';
import { SharedUsersCooking } from './SharedUsersCooking';
import { ToastResults } from './ToastResults';

// The last test shrinks the viewport, so each test first gets the usual size back. The arrow
// function returns the promise, which makes Vitest wait for the resize before the test starts.
beforeEach(() => page.viewport(390, 844));

/**
 * Builds an oven that is connected but in the error state. The changes are spread last and
 * therefore win: "lost" keeps the error state but has no Wi-Fi.
 */
const oven = (changes: DeviceRecord): DeviceRecord => ({
  device: { model_number: 'TV11' },
  device_state: 'DEV_STATE_ERROR',
  is_wifi_connected: true,
  is_bt_connected: true,
  ...changes,
});

/**
 * Each use of Kitchen creates a store of its own, so one view can't change the state that another
 * view shows.
 */
function Kitchen({ children }: { children: ReactNode }) {
  // The initializer function runs on the first render only. Calling startTestStore directly in the
  // body would replace the store, and lose its state, on each render.
  const [{ store }] = useState(() =>
    startTestStore({
      state: {
        Network: { netInfo: { isInternetReachable: true } },
        Device: {
          uniqueDevices: {
            hot: oven({ device_error: DeviceError.OVERHEAT }),
            broken: oven({ device_error: DeviceError.HEATER_FAILURE }),
            lost: oven({ is_wifi_connected: false }),
            fresh: oven({ is_wifi_connected: false, is_defer_wifi_onboard: true }),
          },
        },
        Overview: { recipesById: { pie: createRecipe('roast-chicken') } },
      },
    }),
  );
  return (
    <Provider store={store}>
      <GalleryPage>{children}</GalleryPage>
    </Provider>
  );
}

/**
 * Read once when the module loads, so all timers in the gallery count from the same moment.
 */
const now = Date.now();
/**
 * Both ids refer to Kitchen's state: "hot" is the overheated oven and "pie" is also the key of the
 * recipe.
 */
const cook = { deviceId: 'hot', sessionId: 'pie', isConnected: true, probeAddress: 'p', probeNumber: 2 };
/**
 * The name doubles as the user id, so the names in one list must differ. The initials are the
 * first two letters: "Maximilien" gives "Ma".
 */
const createUser = (name: string) => ({ userId: name, name, picture: undefined, initials: name.slice(0, 2) });
/**
 * 3907 s is 1 h 5 min 7 s, which agrees with the text of the progress bar below.
 */
const timeProps = { remainingTime: 3907, processTimestamp: now, isEnabled: true };
const bar = { segments: [1, 4, 2], currentIndex: 1, currentProgress: 40, text: '1 h 5 min' };

// The running and paused views show the same OvenCard in opposite situations. The running one has
// an enabled timer and an empty title. The paused one disables the timer, puts a warning in the
// title and leaves the subtitle empty.
testGallery({
  name: 'oven-cards',
  minTexts: 3,
  views: {
    status: (
      <Kitchen>
        {['hot', 'broken', 'lost', 'fresh'].map((deviceId) => (
          <OvenConnectionStatusCard key={deviceId} deviceId={deviceId} />
        ))}
        <CookStatusCard {...cook} operatingWarning={0} probeName="Sonde" probeStatus={0} localAckTimer={90} />
        <CookStatusCard
          {...cook}
          operatingWarning={OPERATING_WARNING.IDLE_WARNING}
          probeName="Sonde"
          probeStatus={0}
        />
        <CookStatusCard
          {...cook}
          operatingWarning={0}
          probeName="Sonde du rôti"
          probeStatus={SessionProbeStatus.LOST_COMM}
        />
        <SharedUsersCooking
          deviceId="hot"
          sessionId="pie"
          cookingUsers={['Maximilien', 'Ann', 'Zoé'].map(createUser)}
        />
      </Kitchen>
    ),
    recipe: (
      <Kitchen>
        <GuidedCookingInProgress recipeId="pie" />
      </Kitchen>
    ),
    running: (
      <Kitchen>
        <OvenCard
          leftCopy={['Cuisson au four']}
          rightComponent={{ icon: { name: 'fanSpeed', hasAnimation: true }, text: 'En direct' }}
          overline="Retirer la nourriture dans"
          overlineIcon="keepWarm"
          title={{ value: '' }}
          subtitle={{ value: 'Terminé à 18 h 45' }}
          timeProps={timeProps}
          progressBarProps={bar}
          cookStepCardProps={{
            variant: 'active',
            cookStep: 'Retournez les aliments',
            caption: 'Ouvrez la porte du four et retournez les aliments pour une cuisson uniforme.',
            left: { children: 'Ajouter du temps' },
            right: { children: 'Continuer' },
            timeProps: { remainingTime: 40, processTimestamp: now },
          }}
          buttons={[
            { variant: 'tertiary', children: 'Ajouter du temps' },
            { variant: 'destructiveSecondary', children: 'Terminer' },
          ]}
        />
      </Kitchen>
    ),
    paused: (
      <Kitchen>
        <OvenCard
          leftCopy={['Friture à air']}
          rightComponent={{ text: 'Passer', hasArrow: true, onPress: () => undefined }}
          title={{ type: 'warning', value: 'Fermez la porte du four' }}
          subtitle={{ value: '' }}
          timeProps={{ ...timeProps, isEnabled: false }}
          progressBarProps={bar}
          progressBarButton={{ variant: 'tertiary', children: 'Ajouter du temps' }}
          cookStepCardProps={{ header: 'À suivre', cookStep: 'Cuisson terminée dans ~1 h et 12 min' }}
          buttons={[{ variant: 'destructiveSecondary', children: 'Terminer la cuisson' }]}
          dimmed={true}
        />
      </Kitchen>
    ),
    toast: (
      <Kitchen>
        <ToastResults
          cookSettings={{ cooking_methods: [{ cooking_method: CookingMethod.Toast, shade_level: 2 }] }}
          onResultsChange={() => undefined}
        />
      </Kitchen>
    ),
  },
});

test("on a narrow phone, no word on a step's buttons is split between two lines", async () => {
  // Replaces the size set before each test, and has to come before rendering so that the first
  // layout is already the narrow one.
  await page.viewport(320, 568);
  renderView(
    <Kitchen>
      <CookStepCard
        left={{ children: 'Continuer : Friture à air' }}
        right={{ children: 'Suivant' }}
        timeProps={{ remainingTime: 40, processTimestamp: now }}
      />
    </Kitchen>,
  );
  // The pattern is anchored only at the start, so further text after the label, such as a
  // countdown, doesn't matter. Waiting here matters because the next line measures the page once,
  // without retrying.
  await expect.element(page.getByText(/^Suivant/)).toBeVisible();
  // Comparing with an empty list, instead of checking a length, makes a failure print the words
  // that were split.
  expect(findBrokenWords()).toEqual([]);
});
