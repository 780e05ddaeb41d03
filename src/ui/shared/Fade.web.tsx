import { useLayoutEffect, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import type * as OnPhones from './Fade';

/**
 * Version for browsers. The animation library would measure the view in every render, in case it is removed next, and
 * so delay a page that is opening. This version measures the view once, when it is removed. The browser runs the fade
 * by itself, even while the page is busy.
 */
export const Fade: typeof OnPhones.Fade = ({ duration = 300, only, ...view }) => {
  const ref = useRef<ViewInstance>(null);
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement | null;
    if (!element || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const fadeInAnimation = only === 'out' ? undefined : element.animate({ opacity: [0, 1] }, duration);
    return only === 'in' ? undefined : () => fadeOut(element, duration, fadeInAnimation);
  }, [duration, only]);
  return <View {...view} ref={ref} />;
};

/**
 * Fades out an element that React is about to remove. Puts the element back in its place for the fade, where it can't
 * be pressed or focused.
 */
function fadeOut(element: HTMLElement, duration: number, fadeInAnimation?: Animation): void {
  const { parentElement, offsetLeft, offsetTop, offsetWidth, offsetHeight } = element;
  queueMicrotask(() => {
    // No fade if the parent has been removed, too, or if the view is only hidden.
    if (!parentElement?.isConnected || element.isConnected) return;
    element.inert = true;
    element.ariaHidden = 'true';
    Object.assign(element.style, {
      position: 'absolute',
      left: `${offsetLeft}px`,
      top: `${offsetTop}px`,
      width: `${offsetWidth}px`,
      height: `${offsetHeight}px`,
      margin: '0',
      pointerEvents: 'none',
    });
    parentElement.append(element);
    const from = fadeInAnimation?.effect?.getComputedTiming().progress ?? 1;
    // Stop a fade-in that is still running. While the page is busy, browsers don't run both fades, and the old view
    // would cover the next one.
    fadeInAnimation?.cancel();
    const fadeOutAnimation = element.animate({ opacity: [from, 0] }, { duration, fill: 'forwards' });
    fadeOutAnimation.onfinish = () => element.remove();
    fadeOutAnimation.oncancel = fadeOutAnimation.onfinish;
  });
}
