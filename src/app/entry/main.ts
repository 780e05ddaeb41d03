// Import this first: phones ask an open app whether to show a due reminder, and drop the reminder if no listener exists
// yet.
import '@/platform/notifications';
import { registerRootComponent } from 'expo';
import { push } from '@/platform/push';
import { limitVideoCache } from '@/platform/videos/limitVideoCache';
import { App } from './App';

// Do nothing: the phone itself displays messages that arrive in the background.
push.setBackgroundHandler(async () => {});
limitVideoCache();

registerRootComponent(App);
