import type { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import type { FavoriteCalculationBody } from '@/state/favorite/types';

/**
 * Settings of a saved cook. Temperatures are in °F and times in seconds. Only the rest time of a manual cook may also
 * be in minutes.
 */
export type FavoriteData = FavoriteCalculationBody['data'];

export interface EditorParams {
  navTitle: string;
  data: FavoriteData;
  /** Only for a favourite in the account. */
  calculationId?: string;
  /** Cooker that stores the favourite. Undefined for a favourite in the account. */
  deviceId?: string;
  modelNumber: string;
  /** Index in the account's list of favourites. */
  favoriteIndex?: number;
  variant: ScreenVariantEnum;
}
