import type { WatchSight } from './watchSight';

const watched = new WeakMap<Element, (isInSight: boolean) => void>();
let observer: IntersectionObserver | undefined;

export const watchSight: WatchSight = (view, onChange) => {
  observer ??= new IntersectionObserver((entries) => {
    for (const { target, isIntersecting } of entries) watched.get(target)?.(isIntersecting);
  });
  const element = view as unknown as Element;
  watched.set(element, onChange);
  observer.observe(element);
  return () => observer?.unobserve(element);
};
