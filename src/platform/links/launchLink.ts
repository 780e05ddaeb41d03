import { onAppStateChange } from '@/platform/appState';
import { storage } from '@/platform/keyValue';

const FOLLOWED_KEY = 'links/isLaunchFollowed';

// Whether the link that opened the app was already followed. This is stored, because the phone still reports the link
// after the app has restarted itself.
let isFollowed = storage.getBoolean(FOLLOWED_KEY) ?? false;
if (isFollowed) storage.remove(FOLLOWED_KEY);

// Reset this when the app goes to the background, because another link may open its screens next.
onAppStateChange((state) => {
  if (state === 'background') isFollowed = false;
});

export const launchLink = {
  isFollowed: (): boolean => isFollowed,
  /** Called before the app restarts itself, so that the link that opened it isn't followed again. */
  markFollowed: () => storage.set(FOLLOWED_KEY, true),
};
