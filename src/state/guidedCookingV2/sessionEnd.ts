import type { ApplianceInstruction, FlattenedStep, ProbeInstruction } from './document';

type Start = ApplianceInstruction | ProbeInstruction;

export const START_COOK = 'START_COOK';

const getStart = (step: FlattenedStep | undefined): Start | undefined =>
  [step?.appliance_instruction, step?.probe_instruction].find(
    (instruction) => instruction?.instruction_type === START_COOK,
  );

/** Returns the instruction that started the cook that is running at a step. Undefined if no cook is running. */
export function findRunningCookStart(stepNumber: number, steps: readonly FlattenedStep[]): Start | undefined {
  const last = steps
    .slice(0, stepNumber)
    .findLast((step) => getStart(step) !== undefined || step.cooking_session_end);
  return getStart(last);
}

/** Whether the running cook ends when the recipe advances from a step. */
export function shouldEndCookingSession(
  step: FlattenedStep,
  next: FlattenedStep | undefined,
  steps: readonly FlattenedStep[],
): boolean {
  if (!next || step.cooking_session_end) return true;
  const running = findRunningCookStart(step.step_number, steps)?.parameters;
  if (!running) return false;
  if (running.final_step !== undefined && step.step_number >= running.final_step) return true;
  const nextStart = getStart(next);
  if (nextStart) return nextStart.parameters?.cooking_method !== running.cooking_method;
  // Without a `final_step`, the cook ends with its section if a later step starts another cook.
  return step.section !== next.section && steps.slice(next.step_number - 1).some(getStart);
}

/**
 * Whether the recipe continues with other steps while an appliance cooks this one. Undefined if the document doesn't
 * say.
 */
export function continuesDuringCook(
  { step_number, cooking_session_end, appliance_instruction }: FlattenedStep,
  next: FlattenedStep | undefined,
): boolean | undefined {
  if (!next || cooking_session_end) return false;
  const lastStep = appliance_instruction?.parameters?.final_step;
  if (lastStep !== undefined) return lastStep > step_number;
  const nextStart = next.appliance_instruction;
  if (nextStart?.instruction_type !== START_COOK) return undefined;
  return nextStart.device_category !== appliance_instruction?.device_category;
}

/**
 * Returns the number of the first later step that ends the cook started at `start`, or that starts another one.
 * Undefined if there is none.
 */
export const findCookEndStepNumber = (
  start: FlattenedStep,
  steps: readonly FlattenedStep[],
): number | undefined =>
  steps
    .slice(start.step_number)
    .find((step) => getStart(step) || shouldEndCookingSession(step, steps[step.step_number], steps))
    ?.step_number;
