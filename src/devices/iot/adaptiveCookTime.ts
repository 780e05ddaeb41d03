import { createEvent } from '@/base/event';

/** Emitted when an oven has adapted the duration of a cook to the food. Both times are in seconds. */
export const ADAPTIVE_COOK_TIME_CHANGED = createEvent<{
  deviceId: string;
  originalTime: number;
  adaptedTime: number;
}>();
