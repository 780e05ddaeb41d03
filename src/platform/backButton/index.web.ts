import type { BackButton } from './types';

/** People at a computer expect Escape to do it; the browser's own button belongs to its history. */
export const { onBackButton }: BackButton = {
  onBackButton(listener) {
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      event.preventDefault();
      listener();
    };
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  },
};
