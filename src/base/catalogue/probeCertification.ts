import { config, type RadioCertification } from '@/base/config';

/** In the model numbers of the generations that came after the first, "TV12-PR". */
const LATER_GENERATIONS = ['-QPR', '-PRC', '-PRD'];

export function getProbeCertification(modelNumber = ''): RadioCertification {
  const isLater = LATER_GENERATIONS.some((infix) => modelNumber.includes(infix));
  return config.PROBE_CERTIFICATIONS[isLater ? 'later' : 'first'];
}
