/**
 * Stops the browser's `animationend` events from reaching the views around an animated view. The animation library
 * would take such an event for the end of the outer view's own animation. A list that is fading out would then
 * disappear as soon as one of its rows has faded in, and removing the list would fail.
 */
export function stopAnimationEndBubbling(): void {
  const onEnd = (event: Event) => {
    event.stopPropagation();
    // Remove the finished animation. Otherwise the view would fade in again whenever it is moved within the page.
    (event.target as HTMLElement).style.animationName = '';
  };
  const expectEnd = ({ target }: Event) => {
    // Ignore other animations. Only the animation library sets this style on the element itself.
    const isOurs = target instanceof HTMLElement && target.style.animationName;
    if (isOurs) target.addEventListener('animationend', onEnd, { once: true });
  };
  window.addEventListener('animationend', expectEnd, { capture: true });
}
