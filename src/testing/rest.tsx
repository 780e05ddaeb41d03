import { createRoot } from 'react-dom/client';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { onTestFinished, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { nextFrame } from './waitUntil';

interface Media {
  send(method: 'Emulation.setEmulatedMedia', media: { features: object[] }): Promise<void>;
}

/** Whether the browser's owner asked for less motion. Tests that say nothing have all of it. */
export const setMotion = (value: 'reduce' | 'no-preference') =>
  (cdp() as unknown as Media).send('Emulation.setEmulatedMedia', {
    features: [{ name: 'prefers-reduced-motion', value }],
  });

/** For what a test draws from now on: nothing rises, fades or plays. */
export function askForLessMotion(): void {
  // The animation library asks the browser only once.
  const root = createRoot(document.createElement('div'));
  root.render(<ReducedMotionConfig mode={ReduceMotion.Always} />);
  const isSet = setMotion('reduce');
  onTestFinished(async () => {
    root.unmount();
    await isSet;
    await setMotion('no-preference');
  });
}

/** What follows one after the other, like a drawer that opens when its texts are there, leaves no longer pause. */
const STILL_FRAMES = 8;

/** What moves for ever, like the sign of a running timer, is looked at after so many frames. */
const MOST_FRAMES = 120;

const isLoading = () =>
  document.fonts.status === 'loading' ||
  [...document.images].some(({ complete, loading }) => !complete && loading !== 'lazy');

/** By style sheets, which change no element while they move it. */
const isMoving = () =>
  document
    .getAnimations()
    .some(
      ({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity,
    );

/** A button that fills tells the time, and goes on with that. */
const isClock = ({ attributeName, target }: MutationRecord) =>
  attributeName === 'style' && (target as HTMLElement).style.width.endsWith('%');

/** Ends when all that the page loads is there, and nothing on it has moved for some frames. */
export async function comeToRest(): Promise<void> {
  let still = 0;
  const stir = () => {
    still = 0;
  };
  const observer = new MutationObserver((changes) => {
    if (!changes.every(isClock)) stir();
  });
  // Of lists and pages, too, which no element tells.
  document.addEventListener('scroll', stir, true);
  observer.observe(document, { subtree: true, childList: true, characterData: true, attributes: true });
  for (let frames = 0; still < STILL_FRAMES && frames < MOST_FRAMES; frames += 1) {
    await vi.dynamicImportSettled();
    await nextFrame();
    still += 1;
    if (isMoving()) still = 0;
    if (isLoading()) {
      still = 0;
      frames = 0;
    }
  }
  observer.disconnect();
  document.removeEventListener('scroll', stir, true);
}
