import { imageAssets } from '@/assets/imageAssets';
import type { AnimationName } from '@/ui/design/controls/animation/Animation';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';

/** The grocery platforms that the app has pictures of: their names in lower case. */
export const ShoppingPlatform = { instacart: 'instacart', walmart: 'walmart' } as const;
export type ShoppingPlatform = (typeof ShoppingPlatform)[keyof typeof ShoppingPlatform];

interface Shop {
  picture: NonNullable<StyledImageProps['source']>;
  /** Plays on the way to the shop. */
  animation: AnimationName;
  isNew?: boolean;
}

const shops: Readonly<Record<ShoppingPlatform, Shop>> = {
  instacart: { picture: imageAssets.instacart, animation: 'appTransferInstacart' },
  walmart: { picture: imageAssets.walmart, animation: 'appTransferWalmart', isNew: true },
};

/** What the app knows of a platform by itself; nothing of one that the service has added since. */
export function getShop(platformName = ''): Shop | undefined {
  const name = platformName.toLowerCase();
  return Object.hasOwn(shops, name) ? shops[name as ShoppingPlatform] : undefined;
}
