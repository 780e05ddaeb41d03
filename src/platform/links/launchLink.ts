import { onAppStateChange } from '@/platform/appState';
import { storage } from '@/platform/keyValue';

const FOLLOWED_KEY = 'links/isLaunchFollowed';

// The phone tells what opened the app also after the app has started itself anew.
let isFollowed = storage.getBoolean(FOLLOWED_KEY) ?? false;
if (isFollowed) storage.remove(FOLLOWED_KEY);

// Screens that start after this were started by something else.
onAppStateChange((state) => {
  if (state === 'background') isFollowed = false;
});

export const launchLink = {
  isFollowed: (): boolean => isFollowed,
  /** For code that starts the app anew: what had opened it was followed then. */
  noteFollowed: () => storage.set(FOLLOWED_KEY, true),
};
