export const operatingStates = {
  standby: 0,
  delay: 1,
  preheating: 2,
  buildPressure: 3,
  cooking: 4,
  releasePressure: 5,
  keepWarm: 6,
  stop: 7,
  done: 8,
  sleep: 9,
  error: 10,
  pending: 11,
  preheatDone: 12,
} as const;

export const lidStates = { off: 0, on: 1, locked: 2 } as const;
export type LidState = keyof typeof lidStates;

export const operationCodes = { start: 1, stop: 2, cancel: 3 } as const;

export const cookerWarnings = { none: 0, lidOff: 3, lidNotLocked: 6 } as const;

export type Stage =
  | 'delay'
  | 'preheating'
  /** The water is hot, and the cooker waits for the food. */
  | 'preheatDone'
  | 'buildPressure'
  | 'cooking'
  | 'releasePressure'
  | 'keepWarm';

/** Stages of a cooking method in their order, and the pot's temperature in °F. */
export interface Program {
  stages: readonly Stage[];
  temperature: number;
}

/** Boiling point of water under full pressure, in °F. */
export const PRESSURE_TEMPERATURE = 242;
const underPressure: Program = {
  stages: ['delay', 'buildPressure', 'cooking', 'releasePressure'],
  temperature: PRESSURE_TEMPERATURE,
};

/** Programs by the code of the cooking method. */
export const cookerPrograms: Record<number, Program> = {
  0: underPressure,
  1: { stages: ['preheating', 'cooking'], temperature: 375 },
  2: { stages: ['delay', 'preheating', 'cooking'], temperature: 212 },
  3: { stages: ['delay', 'cooking'], temperature: 200 },
  5: { stages: ['delay', 'preheating', 'preheatDone', 'cooking'], temperature: 140 },
  15: { stages: ['keepWarm'], temperature: 150 },
  16: { stages: ['delay', 'cooking'], temperature: 110 },
  17: underPressure,
};

export const dehydratorPrograms: Record<number, Program> = {
  4: { stages: ['delay', 'cooking'], temperature: 135 },
};

/** Duration of the pressure release, by `pres_release`: quick, pulse, natural. */
export const pressureReleaseSec = [60, 150, 900];

/** Fields of a cook and their types. Other fields are refused. */
const cookFields: Record<string, readonly string[]> = {
  category: ['number'],
  session_id: ['number', 'string'],
  id: ['number', 'string'],
  name: ['string'],
  icon: ['string'],
  description: ['string'],
  cooking_method: ['number'],
  cooking_time: ['number'],
  delay_time: ['number'],
  keep_warm: ['number'],
  pres_level: ['number'],
  pres_release: ['number'],
  temp_level: ['number'],
  target_temp: ['number'],
  preheat_enabled: ['number'],
  preheat_time: ['number'],
  post_sear: ['number'],
  estimated_build_pressure_time: ['number'],
  notification: ['string', 'object'],
  notification_key: ['string'],
  gc_link: ['number'],
};

export const findWrongField = (fields: Record<string, unknown>): string | undefined =>
  Object.keys(fields).find((name) => !cookFields[name]?.includes(typeof fields[name]));
