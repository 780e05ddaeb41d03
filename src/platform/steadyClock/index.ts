import { requireNativeModule } from 'expo';
import type { SteadyClock } from './types';

/** In `modules/steady-clock`. Android's `performance.now()` stands still while the phone sleeps. */
export const steadyClock = requireNativeModule<SteadyClock>('SteadyClock');
