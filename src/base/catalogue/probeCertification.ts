/** What radio authorities know a probe as: the FCC in the United States, and Canada's IC. */
interface Certification {
  fcc: string;
  ic: string;
}

const FIRST: Certification = { fcc: '2AZTV-TV12PR', ic: '27614-TV12PR' };
const LATER: Certification = { fcc: '2AZTV-TV12QPR', ic: '27614-TV12QPR' };

/** In the model numbers of the generations that came after the first, "TV12-PR". */
const LATER_GENERATIONS = ['-QPR', '-PRC', '-PRD'];

export const getProbeCertification = (modelNumber = ''): Certification =>
  LATER_GENERATIONS.some((infix) => modelNumber.includes(infix)) ? LATER : FIRST;
