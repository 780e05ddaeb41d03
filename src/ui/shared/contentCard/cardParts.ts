import type { ViewStyle } from 'react-native';
import { border, textShadow } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import { darkThemeColors } from '@/ui/design/tokens/colors';

export const CARD_RADIUS = 16;

/**
 * Frame of every content card. Give cards a `minHeight` instead of a height, so that they grow with the user's text
 * size.
 */
export const getContentCardFrame = ({ colors }: Theme): ViewStyle => ({
  borderRadius: CARD_RADIUS,
  backgroundColor: colors.bgContent,
  ...border(0.5, 'solid', colors.borderPrimary),
});

/** Style of the picture on cards with content below it. */
export const pictureArea: ViewStyle = {
  overflow: 'hidden',
  borderTopLeftRadius: CARD_RADIUS,
  borderTopRightRadius: CARD_RADIUS,
  backgroundColor: 'white',
};

/** Gradient that makes a header on top of a picture readable. */
export const getHeaderGradient = ({ colors: { neutral } }: Theme, minHeight: number): ViewStyle => ({
  minHeight,
  backgroundImage: `linear-gradient(to bottom, ${neutral}66, ${neutral}00)`,
});

const { dropShadow } = darkThemeColors;

/** Darker gradient for light texts on a picture, in both themes. Most pictures of dishes have light and dark parts. */
export const getDarkGradient = (minHeight: number): ViewStyle => ({
  minHeight,
  backgroundImage: `linear-gradient(to bottom, ${dropShadow}CC, ${dropShadow}00)`,
});
export const textOnPictureStyle = textShadow(dropShadow);
