/** From one step of a wheel to the next. */
const STEP_MS = 150;

const pointings = ['pointerover', 'pointerout', 'pointerenter', 'pointerleave', 'mouseover', 'mouseout'];

/**
 * A page that rolls by under a mouse takes it over one control after the other, and each would draw itself anew, which
 * costs a slow browser many frames. So they hear of the mouse only when it is the mouse that moves.
 */
export function restMouseWhileScrolling(): void {
  let wheeledAt = Number.NEGATIVE_INFINITY;
  const options = { capture: true, passive: true };
  const onWheel = () => {
    wheeledAt = performance.now();
  };
  const onPointing = (event: Event) => {
    if (performance.now() - wheeledAt < STEP_MS) event.stopImmediatePropagation();
  };
  window.addEventListener('wheel', onWheel, options);
  for (const type of pointings) window.addEventListener(type, onPointing, options);
}
