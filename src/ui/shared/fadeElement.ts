import type { ViewInstance } from 'react-native';

/**
 * Fades a view in a browser, which does so by itself, also while the page is busy with what follows. Nothing fades for people
 * who want less motion.
 */
export function fadeElement(
  view: ViewInstance | null,
  opacity: [from: number, to: number],
  options: KeyframeAnimationOptions,
): Animation | undefined {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return undefined;
  return (view as unknown as HTMLElement | null)?.animate({ opacity }, options);
}
