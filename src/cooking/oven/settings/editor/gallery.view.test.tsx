/*
 * Renders the cook settings editor as a set of named gallery views. Each view wraps the component
 * in a store provider and a gallery page, and builds its settings from a bare list of cooking
 * methods. The views differ in the number of cooking functions, the probe, the card props and
 * whether a cook is running. Callbacks do nothing, so the views show states and not interactions.
 */
import { type ComponentProps, useState } from 'react';
import { Provider } from 'react-redux';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { startTestStore } from '@/testing/testStore';
import { getDefaultCookSettings } from '../cookDefaults';
import { ToafCookSettings } from './ToafCookSettings';

beforeEach(() => page.viewport(360, 800));

const doNothing = () => undefined;
const { Bake, AirFry, AirBroil } = CookingMethod;

interface SceneProps extends Partial<ComponentProps<typeof ToafCookSettings>> {
  methods: CookingMethod[];
}

function Scene({ methods, hasProbe = false, ...rest }: SceneProps) {
  // The initializer runs once per mount, so a rerender keeps the same store.
  const [{ store }] = useState(startTestStore);
  const [cookSettings] = useState(() =>
    getDefaultCookSettings({
      cookSettings: { cooking_methods: methods.map((cooking_method) => ({ cooking_method })) },
      tempUnit: 0,
    }),
  );
  // `rest` comes after the defaults, so a view can add or replace props, but `onSettingsChange`
  // comes last and stays inert.
  return (
    <Provider store={store}>
      <GalleryPage>
        <ToafCookSettings {...{ cookSettings, hasProbe, ...rest }} onSettingsChange={doNothing} />
      </GalleryPage>
    </Provider>
  );
}

const corner = { rightCornerButton: { text: 'Passer', onPress: doNothing } };
const more = {
  rightCornerButton: { iconName: 'more', accessibilityLabel: 'Plus', onPress: doNothing },
} as const;

testGallery({
  name: 'ovenSettings',
  views: {
    one: <Scene methods={[Bake]} />,
    oneByProbe: <Scene methods={[AirFry]} hasProbe={true} singleCookProps={{ hasCookMethodTitle: true }} />,
    oneByLevel: <Scene methods={[AirBroil]} />,
    two: <Scene methods={[Bake, AirFry]} dualCookProps={{ setupCardProps: [more, more] }} />,
    twoByProbe: (
      <Scene
        methods={[Bake, AirBroil]}
        hasProbe={true}
        dualCookProps={{ setupCardProps: [corner, corner] }}
      />
    ),
    secondRuns: (
      <Scene
        methods={[Bake, AirFry]}
        isRunning={true}
        activeCookingTime={400}
        dualCookProps={{
          hasBorder: false,
          activeCookIndex: 1,
          setupCardProps: [{ tag: 'Terminé', disabled: true }],
        }}
      />
    ),
  },
});
