import { BaseSequencer, type TestSpecification } from 'vitest/node';

const isJourney = ({ moduleId }: TestSpecification) => moduleId.endsWith('.journey.ts');

/** Whether a test of the whole app takes long although its file is short. */
const isLong = ({ moduleId }: TestSpecification) =>
  /\/(dinner|guided|new|oven|phones|steak|wifi)\w*\.journey\.ts$/.test(moduleId);

/**
 * Position of a test file in a run. Tests of the whole app are last, because the app is still being built when the
 * tests start.
 */
const placeOf = (file: TestSpecification) => (isJourney(file) ? (isLong(file) ? 1 : 2) : 0);

/**
 * Vitest starts with the files that took longest in the previous run, so that no long one runs alone at the end.
 * Without a previous run it starts with the largest files, which misses some long ones.
 */
export class LongestFirstSequencer extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    return (await super.sort(files)).sort((one, other) => placeOf(one) - placeOf(other));
  }
}
