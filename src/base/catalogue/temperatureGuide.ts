/*
 * Lists the doneness levels of eight foods with their temperatures in °F, each food's levels
 * running from the lowest target to the highest. The levels are written as compact tuples, and
 * `levels` expands them into records once, while the module loads. Readers of the table therefore
 * get plain data, in which a missing removal temperature or picture is an absent field.
 */
import type { IconName } from '@/assets/icons/iconList';
import { CALCULATOR_IMAGES_BASE_URL } from '@/base/mediaHosts';

/** Icons, keyed by the names under which cooks and favourites store them. */
export const guideIcons = {
  ico_pu_05: 'chickenWhole',
  ico_pu_tu_05: 'chickenLeg',
  ico_me_be_05: 'steak',
  ico_me_po_05: 'ham',
  ico_me_la_05: 'lambChop',
  ico_me_vl_05: 'roast',
  ico_me_be_ground_05: 'burger',
  ico_sf_fi_05: 'fish',
} as const satisfies Record<string, IconName>;
/**
 * One of the stored keys, such as `ico_me_be_05`, not the icon that it maps to. `satisfies` checks
 * the values but keeps the literal keys; an annotation as `Record<string, IconName>` would widen
 * this type to `string`.
 */
export type GuideIcon = keyof typeof guideIcons;

type DonenessName = 'rare' | 'mediumRare' | 'medium' | 'mediumWell' | 'wellDone' | 'bbqTender';

interface GuideDoneness {
  nameKey: DonenessName;
  /** In °F. */
  targetTemp: number;
  /** Temperature in °F at which the food leaves the heat. */
  removeTemp?: number;
  /**
   * Belongs to the food and level together, not to the temperature: 145 °F is approved for medium
   * beef but not for medium ground meat.
   */
  isUsdaApproved: boolean;
  /**
   * Full address of the picture. Both poultry foods have none.
   */
  image?: string;
}

export interface GuideFood {
  nameKey: 'poultryWhite' | 'poultryDark' | 'beef' | 'pork' | 'lamb' | 'veal' | 'groundMeat' | 'fish';
  icon: GuideIcon;
  doneness: readonly GuideDoneness[];
}

/**
 * A removal temperature of 0 and an empty image name mean that there is none.
 */
type Row = readonly [nameKey: DonenessName, target: number, remove: number, usda: 'USDA' | '', image: string];

/**
 * Spreading 0 or '' adds no key, so the optional fields are left out instead of being stored
 * empty. For example, `['wellDone', 165, 0, 'USDA', '']` becomes `{ nameKey: 'wellDone',
 * targetTemp: 165, isUsdaApproved: true }`.
 */
const levels = (...rows: Row[]): GuideDoneness[] =>
  rows.map(([nameKey, targetTemp, removeTemp, usda, image]) => ({
    nameKey,
    targetTemp,
    ...(removeTemp && { removeTemp }),
    isUsdaApproved: usda !== '',
    ...(image && { image: `${CALCULATOR_IMAGES_BASE_URL}/img_${image}_03.png` }),
  }));

/**
 * Where a removal temperature is given, it is 5 °F below the target. A level's name alone doesn't
 * determine its target: `wellDone` is 145 for fish and 180 for dark poultry.
 */
export const TEMPERATURE_GUIDE: readonly GuideFood[] = [
  { nameKey: 'poultryWhite', icon: 'ico_pu_05', doneness: levels(['wellDone', 165, 0, 'USDA', '']) },
  { nameKey: 'poultryDark', icon: 'ico_pu_tu_05', doneness: levels(['wellDone', 180, 0, 'USDA', '']) },
  {
    nameKey: 'beef',
    icon: 'ico_me_be_05',
    doneness: levels(
      ['rare', 125, 120, '', 'st_rare'],
      ['mediumRare', 135, 130, '', 'st_medrare'],
      ['medium', 145, 140, 'USDA', 'st_med'],
      ['mediumWell', 155, 150, 'USDA', 'st_medwell'],
      ['wellDone', 165, 160, 'USDA', 'st_welldone'],
      ['bbqTender', 205, 200, 'USDA', 'be_ro_bbqtender'],
    ),
  },
  {
    nameKey: 'pork',
    icon: 'ico_me_po_05',
    doneness: levels(
      ['medium', 145, 140, 'USDA', 'po_chop_med'],
      ['mediumWell', 150, 145, 'USDA', 'po_chop_medwell'],
      ['wellDone', 160, 155, 'USDA', 'po_chop_welldone'],
      ['bbqTender', 205, 200, 'USDA', 'po_ro_bbqtender'],
    ),
  },
  {
    nameKey: 'lamb',
    icon: 'ico_me_la_05',
    doneness: levels(
      ['rare', 125, 120, '', 'la_chop_rare'],
      ['mediumRare', 135, 130, '', 'la_chop_medrare'],
      ['medium', 145, 140, 'USDA', 'la_chop_med'],
      ['mediumWell', 155, 150, 'USDA', 'la_chop_medwell'],
      ['wellDone', 165, 160, 'USDA', 'la_chop_welldone'],
      ['bbqTender', 205, 200, 'USDA', 'la_ro_bbqtender'],
    ),
  },
  {
    nameKey: 'veal',
    icon: 'ico_me_vl_05',
    doneness: levels(
      ['mediumRare', 135, 130, '', 'vl_chop_medrare'],
      ['medium', 145, 140, 'USDA', 'vl_chop_med'],
      ['mediumWell', 155, 150, 'USDA', 'vl_chop_medwell'],
      ['wellDone', 165, 160, 'USDA', 'vl_chop_welldone'],
      ['bbqTender', 205, 200, 'USDA', 'vl_ro_bbqtender'],
    ),
  },
  {
    nameKey: 'groundMeat',
    icon: 'ico_me_be_ground_05',
    doneness: levels(
      ['rare', 125, 120, '', 'brg_rare'],
      ['mediumRare', 135, 130, '', 'brg_medrare'],
      ['medium', 145, 140, '', 'brg_med'],
      ['mediumWell', 155, 150, '', 'brg_medwell'],
      ['wellDone', 165, 0, 'USDA', 'brg_welldone'],
    ),
  },
  {
    nameKey: 'fish',
    icon: 'ico_sf_fi_05',
    doneness: levels(
      ['rare', 120, 115, '', 'salmon_rare'],
      ['mediumRare', 125, 120, '', 'salmon_medrare'],
      ['medium', 130, 125, '', 'salmon_med'],
      ['mediumWell', 135, 130, '', 'salmon_medwell'],
      ['wellDone', 145, 140, 'USDA', 'salmon_welldone'],
    ),
  },
];
