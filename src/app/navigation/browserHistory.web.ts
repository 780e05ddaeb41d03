import type { LinkingOptions, ParamListBase } from '@react-navigation/native';
import { pressBackButton } from '@/platform/backButton/index.web';

/** The browser's back and forward buttons follow the screens. The page's address stays, as it would tell of params. */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = {
  prefixes: [],
  getStateFromPath: () => undefined,
  getPathFromState: () => window.location.pathname,
};

/** What the press does may leave screens by itself. */
let isPressed = false;

/**
 * For every stack. Before the browser's back button leaves a screen it does what a phone's does: it closes what lies over
 * the screen, or goes up a level in it. Buttons of the app itself leave at once.
 */
export const leaveListeners = {
  beforeRemove(event: { preventDefault(): void }) {
    if (isPressed || window.event?.type !== 'popstate') return;
    isPressed = true;
    try {
      if (pressBackButton()) event.preventDefault();
    } finally {
      isPressed = false;
    }
  },
};
