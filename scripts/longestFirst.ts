import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Their files are short, as they share what they do, or open several phones in few words. */
const isLongJourney = ({ moduleId }: TestSpecification) =>
  /\/(guided|new|sharing|signIn|password|phones)\w*\.journey\.ts$/.test(moduleId);

/**
 * Vitest begins with the files that took longest the last time, so that none runs on alone at the end. Where it never ran it
 * begins with the largest ones, which misses some.
 */
export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files);
    return [...sorted.filter(isLongJourney), ...sorted.filter((file) => !isLongJourney(file))];
  }
}
