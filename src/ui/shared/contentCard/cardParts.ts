import type { ViewStyle } from 'react-native';
import { border, textShadow } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import { darkThemeColors } from '@/ui/design/tokens/colors';

export const RADIUS = 16;

/** Of every content card. Heights are least heights, so that the card grows with the user's text size. */
export const getFrame = ({ colors }: Theme): ViewStyle => ({
  borderRadius: RADIUS,
  backgroundColor: colors.bgContent,
  ...border(0.5, 'solid', colors.borderPrimary),
});

/** The picture's part of a card that has something below it. */
export const pictureArea: ViewStyle = {
  overflow: 'hidden',
  borderTopLeftRadius: RADIUS,
  borderTopRightRadius: RADIUS,
  backgroundColor: 'white',
};

/** On this band what lies over the top of a picture is readable. */
export const getBand = ({ colors: { neutral } }: Theme, minHeight: number): ViewStyle => ({
  minHeight,
  backgroundImage: `linear-gradient(to bottom, ${neutral}66, ${neutral}00)`,
});

const { dropShadow } = darkThemeColors;

/** Light texts over any picture, in both themes: most dishes have light and dark parts. */
export const getShade = (minHeight: number): ViewStyle => ({
  minHeight,
  backgroundImage: `linear-gradient(to bottom, ${dropShadow}CC, ${dropShadow}00)`,
});
export const onShade = textShadow(dropShadow);
