import { imageAssets } from '@/assets/imageAssets';
import { probePictures } from '@/assets/probePictures';
import { getProbeVariantForAssets, isLatestGenProbe, type ProbeAppearance } from './probes';

type Pictures = Record<string, number | undefined>;

/** Returns a picture of the probe's handle. Undefined for an unknown variant. */
export function getProbeImage(appearance: ProbeAppearance): number | undefined {
  const pictures: Pictures = probePictures.handle;
  return pictures[getProbeVariantForAssets(appearance)];
}

/** Returns a picture of the whole probe. Undefined for an unknown variant. */
export function getProbeFullViewImage(appearance: ProbeAppearance): number | undefined {
  const pictures: Pictures = probePictures.fullView;
  return pictures[getProbeVariantForAssets(appearance)];
}

export const getMultiProbeImage = (probes: readonly { model_variant?: string }[]): number =>
  probes.some(({ model_variant }) => isLatestGenProbe(model_variant))
    ? imageAssets.probes.multiProbesColorful
    : imageAssets.probes.multiProbesAllBlack;
