import './doublePresses';
import './effects';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { onTestFinished } from 'vitest';
import { catchFailedPlays } from '@/platform/films/catchFailedPlays';
import { keepAnimationEnds } from '@/platform/motion/ownAnimationEnds';
import { passLeavingViews } from '@/platform/motion/passLeavingViews';
import { loadFonts } from '@/ui/design/theme/fonts';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';

// As the app does when it starts in a browser: the films of most tests lead nowhere, and lists leave while their rows come in.
catchFailedPlays();
keepAnimationEnds();
passLeavingViews();

loadFonts();

/** Draws a view as the app's root does, in the theme and the window of the test, until the test ends. */
export function renderView(view: ReactNode): void {
  const container = document.body.appendChild(document.createElement('div'));
  Object.assign(container.style, { display: 'flex', height: '100vh' });
  const root = createRoot(container);
  onTestFinished(() => {
    root.unmount();
    container.remove();
  });
  root.render(
    <SafeAreaProvider>
      <ThemeProvider>{view}</ThemeProvider>
    </SafeAreaProvider>,
  );
}
