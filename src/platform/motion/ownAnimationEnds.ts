/**
 * Browsers tell the end of an animation to all elements around it, too. The library that animates how views come and go
 * takes the first end that it hears for the view's own. So a list on its way out was gone as soon as one of its rows had
 * come in, and could then not be removed at its own end. Here each end stays with its view.
 */
export function keepAnimationEnds(): void {
  const onEnd = (event: Event) => {
    event.stopPropagation();
    // Else a view that has come in would do so again, whenever it is moved within the page.
    (event.target as HTMLElement).style.animationName = '';
  };
  const expectEnd = ({ target }: Event) => {
    // Only the library writes it there.
    const isOurs = target instanceof HTMLElement && target.style.animationName;
    if (isOurs) target.addEventListener('animationend', onEnd, { once: true });
  };
  window.addEventListener('animationend', expectEnd, { capture: true });
}
