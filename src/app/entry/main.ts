import { registerRootComponent } from 'expo';
import { textsReady } from '@/i18n/i18n';
import { push } from '@/platform/push';
import { App } from './App';

// Messages that arrive in the background are shown by the phone itself.
push.setBackgroundHandler(async () => {});

if (textsReady) textsReady.then(() => registerRootComponent(App));
else registerRootComponent(App);
