import type { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import type { FavoriteCalculationBody } from '@/state/favorite/types';

/** The settings of a saved cook. Temperatures are in °F and, but for the rest of a cook set by hand, times in seconds. */
export type FavoriteData = FavoriteCalculationBody['data'];

/** Which favourite the editor opens. */
export interface EditorParams {
  navTitle: string;
  data: FavoriteData;
  /** Of a favourite of the account. */
  calculationId?: string;
  /** The cooker that keeps the favourite. */
  deviceId?: string;
  modelNumber: string;
  /** Its place among the account's favourites. */
  favoriteIndex?: number;
  variant: ScreenVariantEnum;
}
