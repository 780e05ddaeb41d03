import type { ApplianceInstruction, FlattenedStep, ProbeInstruction } from './document';

type Start = ApplianceInstruction | ProbeInstruction;

export const START_COOK = 'START_COOK';

const getStart = (step: FlattenedStep | undefined): Start | undefined =>
  [step?.appliance_instruction, step?.probe_instruction].find(
    (instruction) => instruction?.instruction_type === START_COOK,
  );

/** What started the cook that runs at a step. */
export function findRunningCook(stepNumber: number, steps: readonly FlattenedStep[]): Start | undefined {
  const last = steps
    .slice(0, stepNumber)
    .findLast((step) => getStart(step) !== undefined || step.cooking_session_end);
  return getStart(last);
}

/** Whether a cook that runs ends when the recipe moves on from a step. */
export function shouldEndCookingSession(
  step: FlattenedStep,
  next: FlattenedStep | undefined,
  steps: readonly FlattenedStep[],
): boolean {
  if (!next || step.cooking_session_end) return true;
  const running = findRunningCook(step.step_number, steps)?.parameters;
  if (!running) return false;
  if (running.final_step !== undefined && step.step_number >= running.final_step) return true;
  const nextStart = getStart(next);
  if (nextStart) return nextStart.parameters?.cooking_method !== running.cooking_method;
  // The next section goes on with the same cook when nothing else is cooked any more.
  return step.section !== next.section && steps.slice(next.step_number - 1).some(getStart);
}

/** Whether the recipe goes on with other steps while an appliance cooks for a step; nothing where its writer hasn't said. */
export function goesOnMeanwhile(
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

/** The first step that can do without the cook of an earlier one: it ends that, or has a cook of its own. */
export const findCookEnd = (start: FlattenedStep, steps: readonly FlattenedStep[]): number | undefined =>
  steps
    .slice(start.step_number)
    .find((step) => getStart(step) || shouldEndCookingSession(step, steps[step.step_number], steps))
    ?.step_number;
