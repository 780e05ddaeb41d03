import { registerRootComponent } from 'expo';
import { BrowserRoot } from './BrowserRoot';

registerRootComponent(BrowserRoot);
