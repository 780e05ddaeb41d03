/*
 * Starts the app in browsers. Importing `BrowserRoot` already begins to load the app. The calls
 * below then adapt the browser's behaviour, and registering comes last so that they precede the
 * first render.
 */
import { registerRootComponent } from 'expo';
import { disableExitingViews } from '@/platform/motion/disableExitingViews';
import { stopAnimationEndBubbling } from '@/platform/motion/stopAnimationEndBubbling';
import { pauseMouseWhileScrolling } from '@/platform/mouse/pauseMouseWhileScrolling';
import { timeOutLazyChunks } from '@/platform/restart/timeOutLazyChunks';
import { ignorePlaybackErrors } from '@/platform/videos/ignorePlaybackErrors';
import { BrowserRoot } from './BrowserRoot';

timeOutLazyChunks();
ignorePlaybackErrors();
stopAnimationEndBubbling();
disableExitingViews();
pauseMouseWhileScrolling();
registerRootComponent(BrowserRoot);
