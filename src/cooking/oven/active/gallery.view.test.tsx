/*
 * Lays out the cards for the end of an oven cook as named views and hands them to testGallery.
 * Kitchen wraps each view in a store and a page of its own, while end and time supply the props
 * that the CookComplete views share.
 */
import { type ReactNode, useState } from 'react';
import { Provider } from 'react-redux';
import { beforeEach } from 'vitest';
import { page } from 'vitest/browser';
import { GalleryPage, testGallery } from '@/testing/gallery';
import { AdaptiveTimeAlert } from './AdaptiveTimeAlert';
import { CookComplete } from './CookComplete';
import { KeepWarm } from './KeepWarm';
import { methods, type Report, startOvenCook } from './testing';

beforeEach(() => page.viewport(390, 844));

function Kitchen({ children, ...report }: Report & { children: ReactNode }) {
  // The function passed to useState runs once per mounted Kitchen, so a new render keeps the same
  // cook instead of starting another.
  const [{ store }] = useState(() => startOvenCook(report));
  return (
    <Provider store={store}>
      <GalleryPage>{children}</GalleryPage>
    </Provider>
  );
}

const segments = [60, 40];
const doNothing = () => undefined;
/**
 * Called while the views object is built, so the 30 seconds count from the loading of the module,
 * not from the render.
 */
const time = () => ({ remainingTime: 30, processTimestamp: Date.now() });
const end = { deviceId: 'oven', segments, settings: methods.bake, displayTime: 900 };

testGallery({
  name: 'ovenCookEnd',
  minTexts: 4,
  views: {
    complete: (
      <Kitchen>
        <CookComplete {...end} {...time()} isKeepWarm={false} />
      </Kitchen>
    ),
    toast: (
      <Kitchen>
        <CookComplete {...end} {...time()} settings={methods.toast} isKeepWarm={false} />
      </Kitchen>
    ),
    warmthOver: (
      <Kitchen cook={{ state: 'SESSION_STATE_COMPLETE', state_reason: 14 }}>
        <CookComplete {...end} {...time()} isKeepWarm={false} />
      </Kitchen>
    ),
    warm: (
      <Kitchen>
        <AdaptiveTimeAlert originalTime={900} adaptedTime={600} onClose={doNothing} />
        <AdaptiveTimeAlert originalTime={600} adaptedTime={900} onClose={doNothing} />
        <KeepWarm
          deviceId="oven"
          segments={segments}
          cookingMethod="METHOD_AIR_FRY"
          elapsedTime={59}
          processTimestamp={Date.now()}
        />
      </Kitchen>
    ),
  },
});
