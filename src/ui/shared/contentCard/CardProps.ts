import type { ReactNode } from 'react';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import type { AvatarProfile } from '@/ui/shared/people/ProfileAvatar';
import type { CardSize } from './coverSizes';

export interface CardProps {
  variant?: 'regular' | 'cover' | 'blog';
  /** Size of the card. Default: medium for a regular card, xLarge for a cover card, small for a blog card. */
  size?: CardSize;
  image?: StyledImageProps['source'];
  title?: string;
  /** For regular and cover cards. */
  capitalizeTitle?: boolean;
  subtitle?: string;
  /** Colour of both texts of a regular card. */
  textColor?: ColorName;
  /** Theme of a regular card. */
  themeOverride?: ThemeType;
  header?: ReactNode;
  /** Shown below the content. Regular and cover cards show it only if they have no children. */
  footer?: ReactNode;
  /** On a regular card, the children replace the texts. On a cover card, they are below the picture. */
  children?: ReactNode;
  /** The author, shown on the picture of a regular card. */
  profile?: AvatarProfile;
  /**
   * Width of a cover card's picture divided by its height. The card grows with the picture. By default, the picture
   * fills the space that the children leave.
   */
  pictureRatio?: number;
  /** Covers the whole cover card. */
  overlay?: ReactNode;
  /** Text of a blog card. */
  body?: string;
  /** Makes a regular card a radio button, and says whether it is selected. */
  isChosen?: boolean;
  activeOpacity?: number;
  onPress?: () => void;
}
