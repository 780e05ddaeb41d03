import { imageAssets } from '@/assets/imageAssets';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';
import { createAndResizeImageUrl, resizedImageUrl, resizeIcon } from './images';

const LIST_SIZE = deviceInfo.isTablet ? '512' : '256';

/** What to show as the picture of a list entry: an icon, or an image. */
type PictureChoice =
  /** Name of an icon in the design system, or address of a remote icon. */
  | { icon: string | { uri: string } }
  /** Stored text that names an icon of the design system. */
  | { image: string }
  | { imageSource: typeof imageAssets.placeholder | { uri: string }; rotate: boolean };

/** Possible picture fields of a history record. */
export interface HistoryPictureData {
  icon?: string;
  image?: string;
  photo?: string;
  cover_photo?: string;
  [member: string]: unknown;
}

interface HistoryEntry {
  type?: CookingCategory;
  data?: HistoryPictureData | null;
}

const remoteIcon = (icon: string): PictureChoice => ({
  icon: { uri: resizeIcon(icon.includes('://') ? icon : `${PRESET_ICON_BASE_URL}/${icon}`) },
});

const remotePicture = (uri: string, rotate: boolean): PictureChoice => ({ imageSource: { uri }, rotate });

const categoriesWithIcons: (CookingCategory | undefined)[] = [
  COOKING_CATEGORY.CALCULATOR,
  COOKING_CATEGORY.FAVORITE,
  COOKING_CATEGORY.MANUAL,
];

/**
 * Returns the picture for a cook. `getOvenIcon` returns the icon of a cook in the mini oven, and nothing for other
 * cooks.
 */
export function getCookingCategoryImageObj(
  { type, data }: HistoryEntry,
  getOvenIcon: (data: HistoryPictureData) => string | null | undefined,
): PictureChoice {
  const record = data ?? {};
  const { icon, image, photo, cover_photo } = record;
  if (icon) return remoteIcon(icon);
  const ovenIcon = getOvenIcon(record);
  if (ovenIcon) return { icon: ovenIcon };
  if (image) {
    if (/\.(jpg|webp)/.test(image)) {
      return remotePicture(createAndResizeImageUrl({ fileName: image, size: LIST_SIZE }), true);
    }
    return image.includes('.png') && categoriesWithIcons.includes(type) ? remoteIcon(image) : { image };
  }
  if (type === COOKING_CATEGORY.FAVORITE || type === COOKING_CATEGORY.MANUAL) return { icon: 'manual' };
  const cover = photo || cover_photo;
  if (type === COOKING_CATEGORY.GUIDED_COOKING && cover) {
    return remotePicture(resizedImageUrl({ imageUrl: cover, size: LIST_SIZE }), false);
  }
  return { imageSource: imageAssets.placeholder, rotate: false };
}

interface NotificationPicture {
  image?: string | null;
  icon?: string | null;
  imageSource?: string | null;
}

export function getNotificationImageObj(entry?: NotificationPicture | null): PictureChoice {
  if (entry?.icon) return remoteIcon(entry.icon);
  if (entry?.image) return { image: entry.image };
  return remotePicture(resizedImageUrl({ imageUrl: entry?.imageSource, size: LIST_SIZE }), false);
}
