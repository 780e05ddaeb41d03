/*
 * Lays out one recipe as a cover card, with the time and the like button over the picture and the
 * texts and appliance tag below it. Data and handlers come in as props, so `memo` skips a render
 * only if each prop, handlers included, is identical to the last one. `onPress` goes to both the
 * card and the caption box, while liking and the menu have handlers of their own.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { BoxCaption } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Card } from '@/ui/shared/contentCard/Card';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { TAG_HEIGHT } from '@/ui/shared/tag/tagParts';
import { MoreButton } from '../cards/MoreButton';
import type { RecipeCardProps } from '../cards/RecipeCard';
import { usePictureControlStyle } from '../cards/usePictureControlStyle';
import { LikeButton } from '../likes/LikeButton';

/**
 * Picking the fields from `RecipeCardProps` keeps both cards' types in step, so `RecipeCardUtil`
 * can spread one object into either. Only the author differs: a plain user name here, a profile
 * there.
 */
interface Props
  extends Pick<
    RecipeCardProps,
    | 'image'
    | 'name'
    | 'device'
    | 'time'
    | 'liked'
    | 'likedAmount'
    | 'applianceName'
    | 'onPress'
    | 'onLikePress'
    | 'onMorePress'
  > {
  /** User name of the recipe's author. */
  username?: string;
}

/** Width of the picture divided by its height. Leaves more room for texts than on a cover card. */
const PICTURE_RATIO = 1.77;

/** A recipe in a carousel. All cards have the same height, even if a recipe lacks some of the texts. */
export const CarouselCard = memo(function CarouselCard({
  image,
  name,
  device,
  time,
  liked,
  likedAmount,
  applianceName,
  username,
  onPress,
  onLikePress,
  onMorePress,
}: Props) {
  const styles = useStyles();
  const bubble = usePictureControlStyle();
  const lines = useLineLimit();
  // `box-none` lets presses between the two bubbles reach what lies beneath, while the like button
  // still receives its own.
  const overPicture = (
    <View pointerEvents="box-none" style={styles.bubbles}>
      <View style={bubble}>
        <DeprecatedIcon name="time" size={16} color="text" />
        <Typography variant="caption" color="text" style={styles.time}>
          {time}
        </Typography>
      </View>
      <LikeButton {...{ liked, likedAmount, onLikePress }} variant="cover" subject={name} />
    </View>
  );
  // Equal heights rely on the `' '` fallbacks, which keep a line of text in place. `||` also
  // covers an empty string, which `??` would let through.
  return (
    <Card
      variant="cover"
      size="medium"
      pictureRatio={PICTURE_RATIO}
      activeOpacity={1}
      {...{ image, onPress }}
      header={overPicture}
    >
      <View style={styles.head}>
        <BoxCaption box={{ onPress, hasControls: true }} style={styles.caption}>
          <Typography variant="overline" color="lowEmphasis" numberOfLines={lines(1)}>
            {device || ' '}
          </Typography>
          <Typography variant="subhead1" color="text" numberOfLines={lines(1)}>
            {name}
          </Typography>
        </BoxCaption>
        <MoreButton onMorePress={onMorePress} subject={name} size={17} isOnPicture={false} />
      </View>
      <Typography variant="caption" color="text" numberOfLines={lines(1)}>
        {username || ' '}
      </Typography>
      <View style={styles.tagLine}>
        {applianceName ? <DeprecatedTag color="lowEmphasis">{applianceName}</DeprecatedTag> : null}
      </View>
    </Card>
  );
});

/**
 * `minHeight` keeps the tag's row open when there is no `applianceName`. `flexShrink` lets a long
 * time give way to the like button.
 */
const useStyles = makeStyles(({ spacing }) => ({
  bubbles: { alignSelf: 'stretch', flexDirection: 'row', justifyContent: 'space-between', gap: spacing.s },
  time: { flexShrink: 1, textTransform: 'capitalize' },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  caption: { flex: 1 },
  tagLine: { minHeight: TAG_HEIGHT, marginTop: spacing.xs, alignItems: 'flex-start' },
}));
