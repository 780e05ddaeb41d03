import { registerRootComponent } from 'expo';
import { catchFailedPlays } from '@/platform/films/catchFailedPlays';
import { keepAnimationEnds } from '@/platform/motion/ownAnimationEnds';
import { passLeavingViews } from '@/platform/motion/passLeavingViews';
import { restMouseWhileScrolling } from '@/platform/mouse/restWhileScrolling';
import { endStalledCode } from '@/platform/restart/endStalledCode';
import { BrowserRoot } from './BrowserRoot';

endStalledCode();
catchFailedPlays();
keepAnimationEnds();
passLeavingViews();
restMouseWhileScrolling();
registerRootComponent(BrowserRoot);
