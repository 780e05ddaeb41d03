/**
 * Makes views that are fading out unreachable for the keyboard and for screen readers. In browsers, such a view is a
 * copy made by the animation library. Its controls do nothing, and a focus on them is lost when the copy is removed.
 */
export function disableExitingViews(): void {
  const pass = ({ target }: Event) => {
    const view = target as HTMLElement & { isDummy?: boolean };
    if (view.isDummy) view.inert = true;
  };
  window.addEventListener('animationstart', pass, { capture: true });
}
