import { registerRootComponent } from 'expo';
import { keepAnimationEnds } from '@/platform/motion/ownAnimationEnds';
import { restMouseWhileScrolling } from '@/platform/mouse/restWhileScrolling';
import { BrowserRoot } from './BrowserRoot';

keepAnimationEnds();
restMouseWhileScrolling();
registerRootComponent(BrowserRoot);
