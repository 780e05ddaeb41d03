/** From one step of a wheel to the next. */
const STEP_MS = 150;

const pointings = ['pointerover', 'pointerout', 'pointerenter', 'pointerleave', 'mouseover', 'mouseout'];
const options = { capture: true, passive: true };

const keep = (event: Event) => event.stopImmediatePropagation();

/**
 * A page that rolls by under a mouse takes it over one control after the other, and the code that listens there, as gestures
 * do, would hear of each, which costs a slow browser many frames. So they hear of the mouse only when it is the mouse that
 * moves. Nobody listens at other times: the browser would tell of every view under a finger that touches the screen.
 */
export function restMouseWhileScrolling(): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function stop() {
    timer = undefined;
    for (const type of pointings) window.removeEventListener(type, keep, options);
  }
  function onWheel() {
    clearTimeout(timer);
    timer = setTimeout(stop, STEP_MS);
    // Once more changes nothing.
    for (const type of pointings) window.addEventListener(type, keep, options);
  }
  window.addEventListener('wheel', onWheel, options);
}
