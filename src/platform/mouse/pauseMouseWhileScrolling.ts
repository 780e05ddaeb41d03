/** Longest time in ms between two steps of a mouse wheel. */
const STEP_MS = 150;

const pointings = ['pointerover', 'pointerout', 'pointerenter', 'pointerleave', 'mouseover', 'mouseout'];
const options = { capture: true, passive: true };

const stopEvent = (event: Event) => event.stopImmediatePropagation();

/**
 * Stops mouse events while a wheel scrolls the page. Otherwise each control that passes below the mouse would send
 * events to gestures and other listeners, which costs a slow browser many frames. The listeners that stop the events
 * are only added during the scrolling. If they were permanent, the browser would report every view below a finger that
 * touches the screen.
 */
export function pauseMouseWhileScrolling(): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function stop() {
    timer = undefined;
    for (const type of pointings) window.removeEventListener(type, stopEvent, options);
  }
  function onWheel() {
    clearTimeout(timer);
    timer = setTimeout(stop, STEP_MS);
    // Adding a listener that is already there has no effect.
    for (const type of pointings) window.addEventListener(type, stopEvent, options);
  }
  window.addEventListener('wheel', onWheel, options);
}
