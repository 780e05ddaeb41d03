import { requireNativeModule } from 'expo';
import type { MonotonicClock } from './types';

/**
 * Native module in `modules/monotonic-clock`. It replaces `performance.now()`, which stops on Android while the phone
 * sleeps.
 */
export const monotonicClock = requireNativeModule<MonotonicClock>('MonotonicClock');
