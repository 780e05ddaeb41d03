import type { ReactElement } from 'react';
import { useWindowDimensions, View } from 'react-native';
import type { SocialActivity } from '@/cloud/graphql/documents/profileTypes';
import { CommentReactionType } from '@/cloud/graphql/enums';
import type { NoNull } from '@/cloud/graphql/useNoNull';
import { isDeleted } from '@/comments/data/isDeleted';
import { UnseenText } from '@/ui/design/controls/UnseenText';
import { useLines } from '@/ui/design/controls/useLines';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { nameStars, StarRating } from '@/ui/shared/StarRating';
import type { Activity, ActivityOf } from './activity';

interface ActivityContent {
  /** What the person did. */
  actionTitle: string;
  /** Of the recipe's cover. */
  imageUrl: string;
  /** Without it there is nothing to show. */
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
  const isGone = comment !== undefined && isDeleted(comment);
  const text = isGone ? 'This comment was deleted.' : comment?.message;
  return {
    actionTitle: type === CommentReactionType.Like ? 'LIKED' : '',
    imageUrl: comment?.recipe?.cover_photo ?? '',
    Content: text ? <Message text={text} isDeleted={isGone} /> : undefined,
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

/** Some activities have nothing to show. */
export const hasContent = ({ activity }: NoNull<SocialActivity>): boolean =>
  getActivityContent(activity).Content !== undefined;

function Message({ text, isDeleted = false }: { text: string; isDeleted?: boolean }) {
  const styles = useStyles();
  const lines = useLines();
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

/** Narrower windows have no room for the large stars beside the picture. */
const LEAST_WIDTH = 375;

function Stars({ rating }: { rating: number }) {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  return (
    <View style={styles.message}>
      <UnseenText>{nameStars(rating)}</UnseenText>
      <StarRating rating={rating} starSize={width < LEAST_WIDTH ? 'large' : 'xlarge'} />
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  message: { marginTop: spacing.xs },
  deleted: { fontStyle: 'italic' },
}));
