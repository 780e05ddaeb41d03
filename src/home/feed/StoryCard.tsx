/*
 * Provides the picture cards of the feed's sideways rows, and the list that holds them. A card
 * stacks a full-size picture, a dark gradient over its lower part and a title at the bottom. Its
 * minimum height comes from the unscaled width, while the width itself grows with the user's text
 * size. The wrapped card adds the space to the next one, and the list adds the space at both ends.
 */
import type { ImageSource } from 'expo-image';
import { type ComponentProps, memo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { border, textShadow } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';
import { type ColorName, darkThemeColors } from '@/ui/design/tokens/colors';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { Image } from './Image';

interface StoryCardProps {
  /** Web address of the picture, or an image source. */
  image?: string | ImageSource;
  title?: string | null;
  /**
   * Resolved in the dark theme, whatever theme the app uses, because the title lies on the dark
   * gradient.
   */
  textColor?: ColorName;
  onPress?: () => void;
}

const WIDTH = 132;
/**
 * Upper limit for the factor by which enlarged texts widen a card. At a text scale of 2, a card of
 * 132 becomes 198 wide, not 264.
 */
const MAX_GROWTH = 1.5;
/** Width of a card divided by its height. */
const ASPECT_RATIO = 0.725;

export const StoryCard = memo(function StoryCard({
  image,
  title,
  textColor = 'text',
  onPress,
}: StoryCardProps) {
  // Cards get wider with enlarged texts, so that long words fit.
  const width = getCardScreenSize(useTheme()).w(WIDTH) * Math.min(useTextScale(), MAX_GROWTH);
  const styles = useStyles();
  const lines = useLineLimit();
  // Image takes an address and an image source through different props: it requests an address in
  // the default size, but uses a source as it is.
  const picture = typeof image === 'string' ? { url: image } : { source: image };
  return (
    <PressableOpacity style={[styles.card, { width }]} activeOpacity={PRESSED_OPACITY} onPress={onPress}>
      <Image {...picture} style={StyleSheet.absoluteFill} />
      <View style={styles.shade}>
        <Typography
          variant="body2"
          color={textColor}
          themeOverride={ThemeTypes.DARK}
          textAlign="center"
          numberOfLines={lines(2)}
          style={styles.title}
        >
          {title}
        </Typography>
      </View>
    </PressableOpacity>
  );
});

/**
 * For rows in which the cards themselves must provide the space between them. The margin follows
 * the last card as well.
 */
export function WrappedStoryCard(props: StoryCardProps) {
  return (
    <View style={useStyles().wrapper}>
      <StoryCard {...props} />
    </View>
  );
}

/** Row of cards that scrolls sideways, from edge to edge. */
export function StyledCategoryList<Item>(props: ComponentProps<typeof FlatList<Item>>) {
  // The caller's props are spread after the two defaults and can override them. The content style
  // comes last and replaces one given by the caller.
  const { list } = useStyles();
  return (
    <FlatList
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      {...props}
      contentContainerStyle={list}
    />
  );
}

/**
 * Taken from the dark theme in both themes, to match the title's theme override. The gradient
 * below appends two alpha digits to it, so it must stay a six-digit hex colour.
 */
const { dropShadow } = darkThemeColors;

const useStyles = makeStyles((theme) => {
  const { colors, spacing } = theme;
  // If w(132) gives 132, this is 132 / 0.725, or about 182, and the shade covers at least the
  // lower 91. The text scale is left out on purpose of the layout: enlarged texts widen the card,
  // and its height follows from its content.
  const height = getCardScreenSize(theme).w(WIDTH) / ASPECT_RATIO;
  return {
    card: {
      // Only a minimum height: the card grows with enlarged texts.
      minHeight: height,
      justifyContent: 'flex-end',
      borderRadius: 16,
      overflow: 'hidden',
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    shade: {
      minHeight: height / 2,
      justifyContent: 'flex-end',
      paddingHorizontal: spacing.s,
      paddingBottom: spacing.s,
      backgroundImage: `linear-gradient(to bottom, ${dropShadow}00, ${dropShadow}4D, ${dropShadow}CC)`,
    },
    title: textShadow(dropShadow),
    wrapper: { marginRight: spacing.sm },
    list: { paddingHorizontal: spacing.sm },
  };
});
