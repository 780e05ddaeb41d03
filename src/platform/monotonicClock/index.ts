import { requireNativeModule } from 'expo';
import type { MonotonicClock } from './types';

/** In `modules/monotonic-clock`. Android's `performance.now()` stands still while the phone sleeps. */
export const monotonicClock = requireNativeModule<MonotonicClock>('MonotonicClock');
