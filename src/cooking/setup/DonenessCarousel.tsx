/*
 * Lays out doneness cards in a horizontal list that snaps to a card, above a row of dots that
 * follows the scroll position. The measured width goes into the styles, where it sets the padding
 * at both ends of the list, and the new content size then triggers the scroll to the first card to
 * show. Scrolling changes just the highlighted dot. Pressing a card hands its doneness to the
 * parent, which owns the chosen index, so the card in the middle and the chosen card can differ.
 */
import { type ComponentRef, memo, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useTranslation } from '@/i18n/useTranslation';
import { AppConstants } from '@/platform/appConstants';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { TAG_HEIGHT } from '@/ui/shared/tag/tagParts';

interface CarouselDoneness {
  id: string;
  name: string;
  image?: string;
  /** In °F. */
  target_temp?: number;
  /**
   * The two flags are independent. A card can have both tags, one or none.
   */
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
}

interface Props<Option extends CarouselDoneness> {
  data: readonly Option[];
  tempUnit: TempUnit | undefined;
  /** Index of the card that is in the middle at first. */
  firstItem?: number;
  /**
   * Index of the chosen card, or -1 if none is chosen yet. Undefined if pressing a card opens the next page, so that no
   * card is shown as chosen.
   */
  chosenItem?: number;
  onDonenessPress: (doneness: Option) => void;
}

const FADE_MS = 500;

/** Cards with the levels of doneness. Scrolling stops with a card in the middle. */
export function DonenessCarousel<Option extends CarouselDoneness>({
  data,
  tempUnit,
  firstItem = 1,
  chosenItem,
  onDonenessPress,
}: Props<Option>) {
  // Stays 0 until the first layout. The padding is then limited to 0, and it grows when the real
  // width arrives. That changes the content size, so the list scrolls again with the final padding
  // in place.
  const [width, setWidth] = useState(0);
  const styles = useStyles({ growth: useTextScale(), width });
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  // Keeps the index within the list. With a single card, the default of 1 becomes 0. With no
  // cards, the inner result is -1 and the outer `Math.max` turns it into 0.
  const first = Math.max(0, Math.min(firstItem, data.length - 1));
  const [index, setIndex] = useState(first);
  // Distance between the left edges of neighbouring cards: the card and its margins on both sides.
  // Snapping, the first scroll and the dots all calculate with it, so a gap added between cards
  // must be included here.
  const stride = styles.card.width + styles.card.marginHorizontal * 2;
  // The scroll offset divided by the stride and rounded gives the current dot. With a stride of
  // 272, an offset of 400 is 1.47 cards, so the dot at index 1 is highlighted, and from 408 on it
  // is the one at index 2.
  return (
    <Animated.View
      entering={FadeIn.duration(FADE_MS)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      <ScrollView
        ref={list}
        horizontal={true}
        showsHorizontalScrollIndicator={false}
        snapToInterval={stride}
        decelerationRate="fast"
        scrollEventThrottle={16}
        onContentSizeChange={() => list.current?.scrollTo({ x: first * stride, animated: false })}
        onScroll={({ nativeEvent }) => setIndex(Math.round(nativeEvent.contentOffset.x / stride))}
        style={styles.list}
        contentContainerStyle={styles.cards}
      >
        {data.map((doneness, position) => (
          <DonenessCard
            key={doneness.id}
            doneness={doneness}
            tempUnit={tempUnit}
            isChosen={chosenItem === undefined ? undefined : position === chosenItem}
            onPress={() => onDonenessPress(doneness)}
          />
        ))}
      </ScrollView>
      <View style={styles.dots}>
        {data.map(({ id }, position) => (
          <View key={id} style={[styles.dot, position === index && styles.currentDot]} />
        ))}
      </View>
    </Animated.View>
  );
}

interface CardProps {
  doneness: CarouselDoneness;
  tempUnit: TempUnit | undefined;
  /**
   * Undefined means that the card can't be marked as chosen, which is different from false, a card
   * that can be chosen but isn't.
   */
  isChosen: boolean | undefined;
  onPress: () => void;
}

const DonenessCard = memo(function DonenessCard({ doneness, tempUnit, isChosen, onPress }: CardProps) {
  const { name, image, target_temp: temp } = doneness;
  const { t } = useTranslation('components', { keyPrefix: 'donenessPicker' });
  // The width affects just the padding of the list, which a card doesn't use, so 0 will do here.
  const styles = useStyles({ growth: useTextScale(), width: 0 });
  const lines = useLineLimit();
  // For an undefined `isChosen`, the first spread adds nothing and the card gets neither the radio
  // role nor a border. In the style array, `chosenCard` must come after `choice`, because its
  // border colour replaces the one set there.
  return (
    <PressableOpacity
      {...(isChosen !== undefined && { role: 'radio', 'aria-checked': isChosen })}
      activeOpacity={1}
      onPress={onPress}
      style={[styles.card, isChosen !== undefined && styles.choice, isChosen && styles.chosenCard]}
    >
      <View style={styles.tags}>
        {doneness.is_usda_approved && (
          <DeprecatedTag variant="outlined" capitalize={false}>
            {`${t('usda')} ✓`}
          </DeprecatedTag>
        )}
        {doneness.is_chef_pick && (
          <DeprecatedTag variant="outlined" capitalize={false}>
            {t('chefsPick')}
          </DeprecatedTag>
        )}
      </View>
      <StyledImage source={image || AppConstants.DummyPicture} resizeMode="cover" style={styles.picture} />
      <Typography variant="body2" color="text" textAlign="center" numberOfLines={lines(2)}>
        {temp ? `${name} - ${formatTemperature({ temp, tempUnit })}` : name}
      </Typography>
    </PressableOpacity>
  );
});

/**
 * Width and height of a dot. Half of it is the corner radius, which makes the dot round.
 */
const DOT_SIZE = 8;

const useStyles = makeStyles(
  ({ colors, deviceInfo, dimensions, spacing }, { growth, width }: { growth: number; width: number }) => {
    // Tablets get three quarters of the scaled length. Card and picture sizes all go through this
    // function, so their proportions stay the same on both kinds of device.
    const scaled = (length: number) => dimensions.scaledWidth(length) * (deviceInfo.isTablet ? 0.75 : 1);
    // Used for the card and for the list's padding. For a list width of 400, a card width of 264
    // and an `xs` of 4, the padding is 68 - 4 = 64. The card's own margin adds the missing 4, so
    // the first card is centred at offset 0.
    const cardWidth = scaled(264);
    // On small phones, the dots would otherwise cover the drawer's button.
    const dotDistance = deviceInfo.isSmallMobile ? 0 : 10;
    // Extra space below cards that can be chosen, added to their normal bottom margin.
    const choiceDistance = deviceInfo.isSmallMobile ? 0 : spacing.sm;
    return {
      // Makes scrolling stop at a card in browsers, which ignore `snapToInterval`.
      list: { scrollSnapType: 'x mandatory' } as object,
      // Padding that lets the first and the last card reach the middle.
      cards: { paddingHorizontal: Math.max(0, (width - cardWidth) / 2 - spacing.xs) },
      card: {
        width: cardWidth,
        minHeight: scaled(200) * growth,
        alignItems: 'center',
        marginVertical: spacing.xs,
        marginHorizontal: spacing.xs,
        padding: spacing.s,
        borderRadius: 16,
        backgroundColor: colors.bgContent,
        ...({ scrollSnapAlign: 'center' } as object),
      },
      // Cards that can be marked as chosen are in a drawer with the same background colour, so they need a border.
      choice: { marginBottom: spacing.xs + choiceDistance, ...border(2, 'solid', colors.bgMain) },
      chosenCard: { borderColor: colors.primary },
      tags: { flexDirection: 'row', gap: spacing.xs, minHeight: TAG_HEIGHT },
      picture: { width: scaled(186), height: scaled(105), borderRadius: 16, marginVertical: spacing.s },
      dots: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: spacing.s,
        height: spacing.m,
        marginTop: dotDistance,
      },
      dot: {
        width: DOT_SIZE,
        height: DOT_SIZE,
        borderRadius: DOT_SIZE / 2,
        backgroundColor: colors.lowEmphasis,
      },
      currentDot: { backgroundColor: colors.primary },
    };
  },
);
