import { registerRootComponent } from 'expo';
import { catchFailedPlays } from '@/platform/films/catchFailedPlays';
import { keepAnimationEnds } from '@/platform/motion/ownAnimationEnds';
import { restMouseWhileScrolling } from '@/platform/mouse/restWhileScrolling';
import { BrowserRoot } from './BrowserRoot';

catchFailedPlays();
keepAnimationEnds();
restMouseWhileScrolling();
registerRootComponent(BrowserRoot);
