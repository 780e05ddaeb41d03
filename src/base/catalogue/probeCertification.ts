import { config, type RadioCertification } from '@/base/config';

/** Parts of model numbers that identify later generations of probes. First-generation probes have "TV12-PR". */
const LATER_GENERATIONS = ['-QPR', '-PRC', '-PRD'];

export function getProbeCertification(modelNumber = ''): RadioCertification {
  const isLater = LATER_GENERATIONS.some((infix) => modelNumber.includes(infix));
  return config.PROBE_CERTIFICATIONS[isLater ? 'later' : 'first'];
}
