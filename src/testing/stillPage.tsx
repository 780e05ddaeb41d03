import { createRoot } from 'react-dom/client';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { onTestFinished, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { nextFrame } from './waitUntil';

interface Media {
  send(method: 'Emulation.setEmulatedMedia', media: { features: object[] }): Promise<void>;
}

/** Sets whether the browser's user prefers less motion. By default tests run with all animations. */
export const setMotionPreference = (value: 'reduce' | 'no-preference') =>
  (cdp() as unknown as Media).send('Emulation.setEmulatedMedia', {
    features: [{ name: 'prefers-reduced-motion', value }],
  });

/** Turns off animations in all that the test renders from now on. */
export function disableAnimations(): void {
  // Tell Reanimated as well, because it reads the browser's setting only once.
  const root = createRoot(document.createElement('div'));
  root.render(<ReducedMotionConfig mode={ReduceMotion.Always} />);
  const isSet = setMotionPreference('reduce');
  onTestFinished(async () => {
    root.unmount();
    await isSet;
    await setMotionPreference('no-preference');
  });
}

/**
 * After this many frames without a change the page counts as finished. Changes that follow each other, such as a drawer
 * that opens when its texts have loaded, have shorter pauses.
 */
const STABLE_FRAMES = 8;

/** Stop waiting after this many frames, because some animations never end, for example that of a running timer. */
const MOST_FRAMES = 120;

const isLoading = () =>
  document.fonts.status === 'loading' ||
  [...document.images].some(({ complete, loading }) => !complete && loading !== 'lazy');

/** Whether a style sheet animates something. Such animations change no element. */
const isMoving = () =>
  document
    .getAnimations()
    .some(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity,
    );

/** Whether the change belongs to a button that fills up to show the time. Such a button never stops changing. */
const isClock = ({ attributeName, target }: MutationRecord) =>
  attributeName === 'style' && (target as HTMLElement).style.width.endsWith('%');

/** Waits until the page has loaded everything and nothing on it has moved for some frames. */
export async function awaitStillPage(): Promise<void> {
  let stableFrames = 0;
  const restartCount = () => {
    stableFrames = 0;
  };
  const observer = new MutationObserver((changes) => {
    if (!changes.every(isClock)) restartCount();
  });
  // Also watch for scrolling, which changes no element.
  document.addEventListener('scroll', restartCount, true);
  observer.observe(document, { subtree: true, childList: true, characterData: true, attributes: true });
  for (let frames = 0; stableFrames < STABLE_FRAMES && frames < MOST_FRAMES; frames += 1) {
    await vi.dynamicImportSettled();
    await nextFrame();
    stableFrames += 1;
    if (isMoving()) stableFrames = 0;
    if (isLoading()) {
      stableFrames = 0;
      frames = 0;
    }
  }
  observer.disconnect();
  document.removeEventListener('scroll', restartCount, true);
}
