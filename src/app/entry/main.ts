// An open phone app is asked whether to show a reminder that is due, which is lost where nobody listens yet.
import '@/platform/notifications';
import { registerRootComponent } from 'expo';
import { push } from '@/platform/push';
import { App } from './App';

// Messages that arrive in the background are shown by the phone itself.
push.setBackgroundHandler(async () => {});

registerRootComponent(App);
