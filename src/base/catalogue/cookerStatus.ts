import { OPERATING_STATE, OPERATING_WARNING } from './cookerCodes';

interface Trouble {
  operatingError: number | undefined;
  operatingWarning: number | undefined;
}

const RUNNING_STATES: readonly (number | undefined)[] = [
  OPERATING_STATE.DELAY_START,
  OPERATING_STATE.BUILD_PRESSURE,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
  OPERATING_STATE.COOKING,
  OPERATING_STATE.RELEASE_PRESSURE,
  OPERATING_STATE.KEEP_WARM,
  OPERATING_STATE.STOP,
];

/** The request to release the pressure is a step of the cook, not an error. */
export function deviceHasError({ operatingError, operatingWarning }: Trouble): boolean {
  return (
    operatingError !== 0 || (!!operatingWarning && operatingWarning !== OPERATING_WARNING.PRES_GO_RELEASE)
  );
}

/** A cook with a warning goes on; one with an error, or without a word about errors, does not. */
export function deviceIsRunning({
  operatingState,
  ...trouble
}: Trouble & { operatingState: number | undefined }): boolean {
  if (trouble.operatingError !== 0) return false;
  return deviceHasError(trouble) || RUNNING_STATES.includes(operatingState);
}
