import { BaseSequencer, type TestSpecification } from 'vitest/node';

const isJourney = ({ moduleId }: TestSpecification) => moduleId.endsWith('.journey.ts');

/** Their files are short, as they share what they do, or open several phones in few words. */
const isLong = ({ moduleId }: TestSpecification) =>
  /\/(dinner|guided|new|oven|phones|steak|wifi)\w*\.journey\.ts$/.test(moduleId);

/** Journeys come last, as the program that they try is still being made. */
const placeOf = (file: TestSpecification) => (isJourney(file) ? (isLong(file) ? 1 : 2) : 0);

/**
 * Vitest begins with the files that took longest the last time, so that none runs on alone at the end. Where it never ran it
 * begins with the largest ones, which misses some.
 */
export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    return (await super.sort(files)).sort((one, other) => placeOf(one) - placeOf(other));
  }
}
