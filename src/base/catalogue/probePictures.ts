import { probePictures } from '@/assets/probePictures';
import { getProbeVariantForAssets, type ProbeLook } from './probes';

type Pictures = Record<string, number | undefined>;

/** The probe's handle; nothing for an unknown variant. */
export function getProbeImage(look: ProbeLook): number | undefined {
  const pictures: Pictures = probePictures.handle;
  return pictures[getProbeVariantForAssets(look)];
}

/** The whole probe. */
export function getProbeFullViewImage(look: ProbeLook): number | undefined {
  const pictures: Pictures = probePictures.fullView;
  return pictures[getProbeVariantForAssets(look)];
}
