import { isLatestGenProbe } from '@/base/catalogue/probes';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { ThemeType } from '@/ui/design/tokens/names';
import type { PreCookInstruction } from '@/ui/shared/modal/dialogProps';

/** What a preset of a probe's cook holds. */
export interface ThermometerResults extends Record<string, unknown> {
  cook_settings: Record<string, unknown>;
  pre_cook_instructions?: PreCookInstruction[];
}

export function getThermometerResults(node: CalculatorAppTree | undefined): ThermometerResults {
  const results: Record<string, unknown> = node?.data?.results ?? {};
  return { ...results, cook_settings: (results.cook_settings ?? {}) as Record<string, unknown> };
}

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
  return `${cups.toFixed(2)} ${cups > 1 ? 'cups' : 'cup'}`;
}
