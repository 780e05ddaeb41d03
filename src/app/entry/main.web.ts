import { registerRootComponent } from 'expo';
import { restMouseWhileScrolling } from '@/platform/mouse/restWhileScrolling';
import { BrowserRoot } from './BrowserRoot';

restMouseWhileScrolling();
registerRootComponent(BrowserRoot);
