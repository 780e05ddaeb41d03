import type { LinkingOptions, ParamListBase } from '@react-navigation/native';
import { markShown } from '@/ui/design/controls/presses';

/** Undefined on phones, which have no browser history. */
export const browserHistory: LinkingOptions<ParamListBase> | undefined = undefined;

/** Listeners for all stacks. They record when a new screen is in its place. */
export const stackListeners = { transitionEnd: markShown };
