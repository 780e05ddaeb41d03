import { imageAssets } from '@/assets/imageAssets';
import type { AnimationName } from '@/ui/design/controls/animation/Animation';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';

/** Shops for which the app has pictures. The values are the shops' names in lower case. */
export const ShoppingPlatform = { instacart: 'instacart', walmart: 'walmart' } as const;
export type ShoppingPlatform = (typeof ShoppingPlatform)[keyof typeof ShoppingPlatform];

interface Shop {
  picture: NonNullable<StyledImageProps['source']>;
  /** Animation that is shown before the shop opens. */
  animation: AnimationName;
  isNew?: boolean;
}

const shops: Readonly<Record<ShoppingPlatform, Shop>> = {
  instacart: { picture: imageAssets.instacart, animation: 'appTransferInstacart' },
  walmart: { picture: imageAssets.walmart, animation: 'appTransferWalmart', isNew: true },
};

/** Returns a shop's pictures. Undefined for shops that the service has added since this version of the app. */
export function getShopPictures(platformName = ''): Shop | undefined {
  const name = platformName.toLowerCase();
  return Object.hasOwn(shops, name) ? shops[name as ShoppingPlatform] : undefined;
}
