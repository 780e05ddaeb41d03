const CONTROLS = 'a, button, input, textarea, [tabindex]';

/**
 * In browsers a view that fades out is a copy, made by the animation library. Its controls do nothing any more, and take the focus
 * with them when it goes. So the keyboard passes them by.
 */
export function passLeavingViews(): void {
  const pass = ({ target }: Event) => {
    const view = target as HTMLElement & { isDummy?: boolean };
    if (!view.isDummy) return;
    for (const control of view.querySelectorAll<HTMLElement>(CONTROLS)) control.tabIndex = -1;
  };
  window.addEventListener('animationstart', pass, { capture: true });
}
