import type { IconName } from '@/assets/icons/iconList';
import { type CookingFunction, cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { resizeIcon } from '@/cloud/graphql/media/images';
import type { Translate } from '@/i18n/i18n';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';

export interface CookChoice {
  /** A cooking method, or the path of a preset. */
  id: string;
  title: string;
  icon?: IconName;
  /** Address of a picture. */
  image?: string;
}

const functions: Partial<Record<string, CookingFunction>> = cookingFunctions;

/** Returns the oven's cooking functions, with recently used ones first. */
export function getCookingFunctions(
  recentCookingFunctions: readonly string[] | undefined = [],
  t: Translate<'common', 'ovenMethod'>,
): CookChoice[] {
  const ids = new Set([...recentCookingFunctions, ...Object.keys(cookingFunctions)]);
  return [...ids].flatMap((id) => {
    // Omit cooking functions without a name: newer ovens may have some that this app doesn't know.
    const title = t(id, { defaultValue: '' });
    return title ? { id, title, icon: functions[id]?.icon } : [];
  });
}

interface Presets {
  recentPresets: readonly string[] | undefined;
  nodes: CalculatorNodes;
  /** Nodes of the preset tree for the kinds of food. */
  currentNodeChildren: readonly CalculatorAppTree[];
}

/** Returns the recently used presets, then the kinds of food. */
export function getPresets({ recentPresets = [], nodes, currentNodeChildren }: Presets): CookChoice[] {
  const recent = recentPresets.flatMap((path) => nodes[path] ?? []);
  return [...new Set([...recent, ...currentNodeChildren])].map(({ path = '', name = '', icon }) => ({
    id: path,
    title: name,
    image: icon && resizeIcon(icon),
  }));
}
