import './doublePresses';
import './effects';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { onTestFinished } from 'vitest';
import { disableExitingViews } from '@/platform/motion/disableExitingViews';
import { stopAnimationEndBubbling } from '@/platform/motion/stopAnimationEndBubbling';
import { ignorePlaybackErrors } from '@/platform/videos/ignorePlaybackErrors';
import { loadFonts } from '@/ui/design/theme/fonts';
import { ThemeProvider } from '@/ui/design/theme/ThemeProvider';

// Set the page up like the app does when it starts in a browser. Otherwise tests would fail because of videos, which
// mostly have no file here, and of lists that are removed while their rows appear.
ignorePlaybackErrors();
stopAnimationEndBubbling();
disableExitingViews();

loadFonts();

/** Renders a view like the app's root does, in the test's theme and window. The view is removed when the test ends. */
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
