import type { ReactNode } from 'react';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import type { AvatarProfile } from '@/ui/shared/people/ProfileAvatar';
import type { CardSize } from './coverSizes';

export interface CardProps {
  variant?: 'regular' | 'cover' | 'blog';
  /** Without one, a regular card is medium, a cover card xLarge and a blog card small. */
  size?: CardSize;
  image?: StyledImageProps['source'];
  title?: string;
  /** Of regular and cover cards. */
  capitalizeTitle?: boolean;
  subtitle?: string;
  /** Of both texts of a regular card. */
  textColor?: ColorName;
  /** Draws a regular card in this theme. */
  themeOverride?: ThemeType;
  header?: ReactNode;
  /** Regular and cover cards show it only without children. */
  footer?: ReactNode;
  /** Take the place of a regular card's texts, and stand under the picture of a cover card. */
  children?: ReactNode;
  /** The author, over the picture of a regular card. */
  profile?: AvatarProfile;
  /** Width to height of a cover card's picture, which else takes what its children leave. The card grows with it. */
  pictureRatio?: number;
  /** Lies over the whole cover card. */
  overlay?: ReactNode;
  /** The text of a blog card. */
  body?: string;
  /** Of a regular card that is one of a choice. */
  isChosen?: boolean;
  /** While the card is pressed. */
  activeOpacity?: number;
  onPress?: () => void;
}
