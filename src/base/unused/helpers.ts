// The app doesn't use these helpers.

/** Replaces the first `{variable}` of a text. */
export const processVariable = ({ text, variable, replaceText }: Placeholder): string | undefined =>
  // The function keeps special patterns in the text, such as "$&", as they are.
  text?.replace(`{${variable}}`, () => replaceText);

/** Returns the two columns of a time picker: the hours from minimum to maximum, and the minutes in steps. */
export function getTimerData(maximum: number, minimum: number, step: number): [number[], number[]] {
  const hours = Array.from({ length: Math.max(0, maximum - minimum + 1) }, (_, index) => minimum + index);
  const minutes = Array.from({ length: Math.max(1, Math.floor(60 / step)) }, (_, index) => index * step);
  return [hours, minutes];
}

/** Returns NaN if the text isn't a valid time. */
export const convertISOToMilliseconds = (text: string): number => Date.parse(text);

/** Why an oven has interrupted a cook. Reasons from 11 on mean that the cook has ended. */
export const InterruptReason = {
  INTR_NONE: 0,
  INTR_PAUSE_ON_COMMAND: 1,
  INTR_PAUSE_ON_DOOR_OPEN: 2,
  INTR_PAUSE_ON_MANUAL_START: 3,
  INTR_CANCEL_ON_NACK: 11,
  INTR_CANCEL_ON_DOOR_OPEN: 12,
  INTR_CANCEL_ON_ERROR: 13,
  INTR_CANCEL_ON_HEATER_ERROR: 14,
  INTR_CANCEL_ON_OVERHEAT_ERROR: 15,
} as const;

export const PROBE_DIAL_TYPE = {
  STANDBY: 0,
  CHARGING: 1,
  COOKING: 2,
  TAP_WHEN_DONE: 3,
  CALCULATING: 4,
  FINISHED: 5,
  RESTING: 6,
  INSTANT_READ_CONNECTED: 7,
  INSTANT_READ_DISCONNECTED: 8,
  GC_LINKED: 9,
  ERROR: 10,
  DISCONNECTED: 11,
  COOKING_DISCONNECTED: 12,
  COOKING_WITH_OTHER_DEVICE: 13,
} as const;

interface Placeholder {
  text?: string;
  variable: string;
  replaceText: string;
}
