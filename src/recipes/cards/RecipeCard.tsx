import { memo } from 'react';
import { View } from 'react-native';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Card } from '@/ui/shared/contentCard/Card';
import type { CardProps } from '@/ui/shared/contentCard/CardProps';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { TAG_HEIGHT } from '@/ui/shared/tag/tagParts';
import { LikeButton } from '../likes/LikeButton';
import { MoreButton } from './MoreButton';
import { usePictureControlStyle } from './usePictureControlStyle';

export interface RecipeCardProps extends Pick<CardProps, 'size' | 'image' | 'profile' | 'onPress'> {
  variant?: 'regular' | 'cover';
  name?: string;
  /** Name of the appliance that the recipe is for. */
  device?: string;
  /** Total time as text. */
  time?: string;
  liked?: boolean;
  likedAmount?: number;
  /** What the food is cooked in, for example a grill. */
  applianceName?: string;
  /** Whether to show the buttons on the picture. */
  hasHeader?: boolean;
  /** Whether to show the like button of a cover card. */
  hasLike?: boolean;
  onLikePress?: () => void;
  onMorePress?: () => void;
}

export const RecipeCard = memo(function RecipeCard({
  variant = 'regular',
  size,
  name,
  device,
  time,
  image,
  liked = false,
  likedAmount,
  applianceName,
  hasHeader = true,
  hasLike = true,
  onPress,
  onLikePress,
  onMorePress,
  profile,
}: RecipeCardProps) {
  const styles = useStyles();
  const bubble = usePictureControlStyle();
  const isCover = variant === 'cover';
  const like = <LikeButton {...{ liked, likedAmount, onLikePress, variant }} subject={name} />;
  const more = <MoreButton onMorePress={onMorePress} subject={name} />;

  const header = isCover ? (
    more
  ) : (
    <>
      {like}
      {more}
    </>
  );
  const footer = (
    <View style={styles.footer}>
      <View style={styles.tagLine}>
        {applianceName ? <DeprecatedTag color="lowEmphasis">{applianceName}</DeprecatedTag> : null}
      </View>
      <View style={styles.timeLine}>
        <View style={isCover ? bubble : styles.time}>
          <DeprecatedIcon name="time" size={16} color="text" />
          <Typography variant="caption" color="text" style={styles.timeText}>
            {time}
          </Typography>
        </View>
        {isCover && hasLike ? like : null}
      </View>
    </View>
  );
  return (
    <Card
      {...{ variant, size, image, profile, onPress, footer }}
      title={name}
      subtitle={device}
      activeOpacity={1}
      header={hasHeader ? header : undefined}
    />
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  footer: { flex: 1, gap: spacing.s },
  // Keeps cards without a tag as high as those with one.
  tagLine: { minHeight: TAG_HEIGHT, alignItems: 'flex-start' },
  timeLine: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  time: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  timeText: { flexShrink: 1, textTransform: 'capitalize' },
}));
