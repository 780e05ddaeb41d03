import { imageAssets } from '@/assets/imageAssets';
import { probePictures } from '@/assets/probePictures';
import { getProbeVariantForAssets, isLatestGenProbe, type ProbeLook } from './probes';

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

/** A group of probes. */
export const getMultiProbeImage = (probes: readonly { model_variant?: string }[]): number =>
  probes.some(({ model_variant }) => isLatestGenProbe(model_variant))
    ? imageAssets.probes.multiProbesColorful
    : imageAssets.probes.multiProbesAllBlack;
