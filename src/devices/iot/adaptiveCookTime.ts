import { createEvent } from '@/base/event';

/** An oven found out that the food takes another time than was set; both in seconds. */
export const ADAPTIVE_COOK_TIME_CHANGED = createEvent<{
  deviceId: string;
  originalTime: number;
  adaptedTime: number;
}>();
