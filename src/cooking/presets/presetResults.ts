import { isLatestGenProbe } from '@/base/catalogue/probes';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import { i18n } from '@/i18n/i18n';
import { rulesOf } from '@/i18n/languages';
import type {
  AppTreeResultsV2,
  CalculatorAppTree,
  ThermometerPresetSettings,
  ToafPresetSettings,
} from '@/state/calculator/types';
import type { ThemeType } from '@/ui/design/tokens/names';

const getResults =
  <CookSettings extends object>() =>
  (node: CalculatorAppTree | undefined): AppTreeResultsV2 & { cook_settings: CookSettings } => {
    const results = node?.data?.results;
    return { ...results, cook_settings: (results?.cook_settings ?? {}) as CookSettings };
  };

/** The preset of a leaf in the thermometer's tree. */
export const getThermometerResults = getResults<ThermometerPresetSettings>();
/** The preset of a leaf in the mini oven's tree. */
export const getToafResults = getResults<ToafPresetSettings>();

interface StepPicture {
  image: string | undefined;
  theme: ThemeType | undefined;
  /** The model variant of the probe, which moving pictures show. */
  probeVariant: string | undefined;
}

/** The address of a preparation step's picture; empty when it has none. */
export function getPresetStepImageUrl({ image, theme, probeVariant }: StepPicture): string {
  if (!image) return '';
  if (!image.includes('.gif')) return newResizedImageUrl({ imageUrl: image });
  return image
    .replace('{size}', isLatestGenProbe(probeVariant) ? 'long' : 'short')
    .replace('{theme}', theme ?? 'dark');
}

const GRAMS_PER_CUP = 240;

/** A weight as the cups of a recipe; empty for none. */
export function getScaleText(grams: number | undefined): string {
  if (!grams) return '';
  const cups = grams / GRAMS_PER_CUP;
  const amount = cups.toFixed(2).replace('.', rulesOf(i18n.language).decimalMark);
  // Half a cup is no plural in any language.
  return i18n.t('unit.cup', { amount, count: Math.max(1, cups) });
}
