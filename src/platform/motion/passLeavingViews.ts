/**
 * In browsers a view that fades out is a copy, made by the animation library. Its controls do nothing any more, and take the focus
 * with them when it goes. So the keyboard and screen readers pass it by.
 */
export function passLeavingViews(): void {
  const pass = ({ target }: Event) => {
    const view = target as HTMLElement & { isDummy?: boolean };
    if (view.isDummy) view.inert = true;
  };
  window.addEventListener('animationstart', pass, { capture: true });
}
