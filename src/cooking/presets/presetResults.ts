import { isLatestGenProbe } from '@/base/catalogue/probes';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import { i18n } from '@/i18n/i18n';
import { getLanguageRules } from '@/i18n/languages';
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

/** Returns the preset that belongs to a leaf of the thermometer's tree. */
export const getThermometerResults = getResults<ThermometerPresetSettings>();
/** Returns the preset that belongs to a leaf of the mini oven's tree. */
export const getToafResults = getResults<ToafPresetSettings>();

interface StepPicture {
  image: string | undefined;
  theme: ThemeType | undefined;
  /** Model variant of the probe that animated pictures should show. */
  probeVariant: string | undefined;
}

/** Returns the address of a preparation step's picture. Empty if there is none. */
export function getPresetStepImageUrl({ image, theme, probeVariant }: StepPicture): string {
  if (!image) return '';
  if (!image.includes('.gif')) return newResizedImageUrl({ imageUrl: image });
  return image
    .replace('{size}', isLatestGenProbe(probeVariant) ? 'long' : 'short')
    .replace('{theme}', theme ?? 'dark');
}

const GRAMS_PER_CUP = 240;

/** Returns a weight in grams as a number of cups. Empty without a weight. */
export function getScaleText(grams: number | undefined): string {
  if (!grams) return '';
  const cups = grams / GRAMS_PER_CUP;
  const amount = cups.toFixed(2).replace('.', getLanguageRules(i18n.language).decimalMark);
  // Use the singular for less than one cup, in all languages.
  return i18n.t('unit.cup', { amount, count: Math.max(1, cups) });
}
