import { useLayoutEffect, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import type * as OnPhones from './Fade';

/**
 * The animation library would measure the view each time that it is drawn, in case it is taken away next, and hold up the
 * page that is opening. This one is measured once, when it goes. The browser fades it by itself, also while the page is busy with
 * what follows.
 */
export const Fade: typeof OnPhones.Fade = ({ duration = 300, only, ...view }) => {
  const ref = useRef<ViewInstance>(null);
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement | null;
    if (!element || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const coming = only === 'out' ? undefined : element.animate({ opacity: [0, 1] }, duration);
    return only === 'in' ? undefined : () => fadeOut(element, duration, coming);
  }, [duration, only]);
  return <View {...view} ref={ref} />;
};

/** React is about to take the element out of the page. It comes back to its place for a moment, out of everybody's reach. */
function fadeOut(element: HTMLElement, duration: number, coming?: Animation): void {
  const { parentElement, offsetLeft, offsetTop, offsetWidth, offsetHeight } = element;
  queueMicrotask(() => {
    // All that it stood in may have gone, or the view is only hidden.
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
    const from = coming?.effect?.getComputedTiming().progress ?? 1;
    // Browsers fade a view by themselves while the page is busy, but not one that still comes in, too: it stood over the next one.
    coming?.cancel();
    const going = element.animate({ opacity: [from, 0] }, { duration, fill: 'forwards' });
    going.onfinish = () => element.remove();
    going.oncancel = going.onfinish;
  });
}
