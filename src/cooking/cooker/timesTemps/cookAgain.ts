/*
 * Picks the two choices that sum up an earlier cook. For thermometers these are the appliance and
 * the doneness, and for other models the cooking method and the amount. A choice that is missing
 * gives an empty text.
 */
import { thermometerTypes } from '@/base/catalogue/appliances';
import { resizeIcon } from '@/cloud/graphql/media/images';
import type { CalculatorAppTree } from '@/state/calculator/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

export type CookAgainIcon = AnyIconName | { uri: string };

/** Describes an earlier cook in two short texts with icons. */
export interface CookAgainLine {
  leftDescription: string;
  leftIcon: CookAgainIcon;
  rightDescription: string;
  rightIcon: CookAgainIcon;
}

interface Cook {
  modelNumber: string;
  selectedNodes: readonly CalculatorAppTree[];
}

/** Short names, because the cards are narrow. */
const shortDonenesses: Readonly<Record<string, string>> = {
  'Medium Rare': 'Med Rare',
  'Medium Well': 'Med Well',
};

export function getCalculatorCookAgainData({ modelNumber, selectedNodes }: Cook): CookAgainLine {
  // Compares with the exact English section name and takes the first match.
  const find = (section: string) => selectedNodes.find(({ section_name }) => section_name === section);
  // Returns an object even without a node, so the icon's type still says that it is a picture.
  const pictureOf = (node: CalculatorAppTree | undefined) => ({ uri: resizeIcon(node?.icon) });
  if (thermometerTypes.includes(modelNumber)) {
    const [appliance, doneness] = [find('Cooking Appliance'), find('Doneness')];
    // "Medium Rare" becomes "Med Rare", while a name without a short form, such as "Well Done",
    // stays as it is.
    const name = doneness?.name ?? '';
    return {
      leftDescription: appliance?.name ?? '',
      leftIcon: pictureOf(appliance),
      rightDescription: shortDonenesses[name] ?? name,
      rightIcon: pictureOf(doneness),
    };
  }
  const [method, amount] = [find('Cooking Method'), find('Amount')];
  return {
    leftDescription: method?.name ?? '',
    leftIcon: pictureOf(method),
    rightDescription: amount?.name ?? '',
    rightIcon: amount?.data?.scale_amount ? 'scale' : 'amount',
  };
}
