/** What an appliance is doing, as the number in its reports. */
export const OPERATING_STATE = {
  STANDBY: 0,
  DELAY_START: 1,
  PREHEATING: 2,
  BUILD_PRESSURE: 3,
  COOKING: 4,
  RELEASE_PRESSURE: 5,
  KEEP_WARM: 6,
  STOP: 7,
  DONE: 8,
  SLEEP: 9,
  ERROR: 10,
  PENDING_COOKING: 11,
  PREHEAT_DONE: 12,
} as const;

export const OPERATING_WARNING = {
  NONE: 0,
  DOOR_OPEN: 1,
  DOOR_CLOSE: 2,
  LID_OFF: 3,
  LID_ON: 4,
  LID_LOCKED: 5,
  LID_NOT_LOCKED: 6,
  PRES_GO_RELEASE: 7,
  PRES_OVERHEAT: 8,
  PRES_NOT_BUILD: 9,
  DRY_DETECTED: 10,
  SENSOR_LOST_COMM: 11,
  SENSOR_ERROR: 12,
  SENSOR_OVERHEAT: 13,
  LOW_PROBE_BATTERY: 14,
  IMPROPER_PROBE_INSERTION: 15,
  LOW_PROBE_RSSI: 16,
  /** Problem with an oven's probe. The cook's `probe_status` has the kind of problem. */
  PROBE_WARNING: 16,
  IDLE_WARNING: 17,
} as const;

/** Why a cooker has stopped. */
export type CookerErrorCode = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9;

/** Why an oven has ended a cook. Cookers use other numbers for their errors. */
export const OPERATING_ERROR = {
  NONE: 0,
  OVERHEAT: 1,
  TEMP_SENSOR_FAIL: 4,
  HEATER_FAIL: 8,
  /** The user didn't respond to the oven. */
  ABORT_ON_NACK: 10,
  ABORT_ON_DOOR_OPEN: 11,
  ABORT_ON_PROBE_DISCONNECTED: 12,
  ABORT_ON_PROBE_FAILURE: 13,
  ABORT_ON_PROBE_OVERHEAT: 14,
  /**
   * The probe is beside the food. Set by the app, never reported by ovens: they measure the hot air and report the food
   * as done.
   */
  PROBE_OUTSIDE_FOOD: 100,
} as const;
export type OvenErrorCode = Exclude<
  (typeof OPERATING_ERROR)[keyof typeof OPERATING_ERROR],
  typeof OPERATING_ERROR.NONE
>;

export const LID_STATUS = { OFF: 0, ON: 1, LOCKED: 2 } as const;

export const COOKING_METHOD = {
  PRESSURE: 0,
  SEAR_SAUTE: 1,
  STEAM: 2,
  SLOW_COOK: 3,
  DEHYDRATE: 4,
  SOUS_VIDE: 5,
  AIR_FRY: 6,
  TOAST: 7,
  BAGEL: 8,
  BROIL: 9,
  CONVECTION_BROIL: 10,
  BAKE: 11,
  CONVECTION_BAKE: 12,
  ROAST: 13,
  GRILL: 14,
  KEEP_WARM: 15,
  FERMENT: 16,
  STERILIZE: 17,
} as const;

/** Commands for a cooker's current cook: start or continue, pause, end. */
export const OPERATING_COMMAND = { START: 1, STOP: 2, CANCEL: 3 } as const;

export const WEIGHT_UNIT = { POUND: 0, KILOGRAM: 1 } as const;

/** Pressure level, or heat level for slow cooking. */
export const TWO_LEVEL = { LOW: 0, HIGH: 1 } as const;
/** Heat level for searing. */
export const FOUR_LEVEL = { LOW: 0, MEDIUM_LOW: 1, MEDIUM_HIGH: 2, HIGH: 3 } as const;
export const ON_OFF_LEVEL = { OFF: 0, ON: 1 } as const;
export const PRESSURE_RELEASE = { QUICK: 0, PULSE: 1, NATURAL: 2 } as const;

/** Number of favourites that a cooker can store. */
export const FAVORITES_LIMIT = 20;
