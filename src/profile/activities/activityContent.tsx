import type { ReactElement } from 'react';
import { useWindowDimensions, View } from 'react-native';
import type { SocialActivity } from '@/cloud/graphql/documents/profileTypes';
import { CommentReactionType } from '@/cloud/graphql/enums';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import { isDeleted } from '@/comments/data/isDeleted';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { formatStarCount, StarRating } from '@/ui/shared/StarRating';
import type { Activity, ActivityOf } from './activity';

interface ActivityContent {
  /** What the user did, for example "COMMENTED". */
  actionTitle: string;
  /** Address of the recipe's cover picture. */
  imageUrl: string;
  /** The activity's text or stars. Undefined if it has nothing to show. */
  Content?: ReactElement;
}

export function getCommentContent({ message, parent_id, recipe }: ActivityOf<'Comment'>): ActivityContent {
  return {
    actionTitle: parent_id ? 'REPLIED' : 'COMMENTED',
    imageUrl: recipe?.cover_photo ?? '',
    Content: message ? <Message text={message} /> : undefined,
  };
}

export function getCommentReactionContent({ type, comment }: ActivityOf<'CommentReaction'>): ActivityContent {
  const isCommentDeleted = comment !== undefined && isDeleted(comment);
  const text = isCommentDeleted ? 'This comment was deleted.' : comment?.message;
  return {
    actionTitle: type === CommentReactionType.Like ? 'LIKED' : '',
    imageUrl: comment?.recipe?.cover_photo ?? '',
    Content: text ? <Message text={text} isDeleted={isCommentDeleted} /> : undefined,
  };
}

export function getUserRatingContent({ rating, recipe }: ActivityOf<'Rating'>): ActivityContent {
  return {
    actionTitle: 'RATED',
    imageUrl: recipe?.cover_photo ?? '',
    Content: rating ? <Stars rating={rating} /> : undefined,
  };
}

export function getActivityContent(activity: Activity | undefined): ActivityContent {
  switch (activity?.__typename) {
    case 'Comment':
      return getCommentContent(activity);
    case 'CommentReaction':
      return getCommentReactionContent(activity);
    case 'Rating':
      return getUserRatingContent(activity);
    default:
      activity satisfies undefined;
      return { actionTitle: '', imageUrl: '' };
  }
}

export const hasActivityContent = ({ activity }: NoNull<SocialActivity>): boolean =>
  getActivityContent(activity).Content !== undefined;

function Message({ text, isDeleted = false }: { text: string; isDeleted?: boolean }) {
  const styles = useStyles();
  const lines = useLineLimit();
  return (
    <Typography
      variant="body2"
      color={isDeleted ? 'lowEmphasis' : 'text'}
      numberOfLines={lines(3)}
      style={[styles.message, isDeleted && styles.deleted]}
    >
      {text}
    </Typography>
  );
}

/** In windows narrower than this number of points, the stars are smaller, because the picture is beside them. */
const LEAST_WIDTH = 375;

function Stars({ rating }: { rating: number }) {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  return (
    <View style={styles.message}>
      <SpokenText>{formatStarCount(rating)}</SpokenText>
      <StarRating rating={rating} starSize={width < LEAST_WIDTH ? 'large' : 'xlarge'} />
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  message: { marginTop: spacing.xs },
  deleted: { fontStyle: 'italic' },
}));
