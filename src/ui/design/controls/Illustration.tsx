/*
 * Shows a named picture in a square of one of three fixed sizes.
 */
import { memo } from 'react';
import { heroes as IllustrationList } from '@/assets/pictures/heroes';
import { StyledImage } from '@/ui/design/controls/StyledImage';

export type IllustrationName = keyof typeof IllustrationList;

/**
 * Side of the square in points; `medium`, the default, gives 240 × 240.
 */
const sizes = { small: 120, medium: 240, large: 375 } as const;

export interface IllustrationProps {
  name: IllustrationName;
  size?: keyof typeof sizes;
}

/** A picture at the top of a drawer or a screen. */
export const Illustration = memo(function Illustration({ name, size = 'medium' }: IllustrationProps) {
  // An unknown name passes an undefined source, but the width and height stay the same.
  return (
    <StyledImage
      source={Object.hasOwn(IllustrationList, name) ? IllustrationList[name] : undefined}
      resizeMode="contain"
      width={sizes[size]}
      height={sizes[size]}
    />
  );
});
