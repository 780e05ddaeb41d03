/*
 * Renders a comment as a card with a head, a body and a row of buttons. `Comment` derives from its
 * props whether the comment is unsent or deleted, and that decides what can be pressed. It passes
 * the props on to `Head` and `Body`, withholding the menu callback while the comment is unsent or
 * deleted and leaving out the body of a deleted one. The card keeps no state of its own: likes,
 * replies and menu presses go to the callbacks, and the result comes back as new props.
 */
import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { View } from 'react-native';
import { shortenNumber } from '@/base/shortNumber';
import type { CommentPhotoSubmission } from '@/cloud/graphql/documents/commentTypes';
import { CommentDisplayType, CommentPhotoSendState } from '@/cloud/graphql/enums';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { impactLight } from '@/platform/haptics';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { StarRating } from '@/ui/shared/StarRating';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { ThumbnailList } from '../photos/ThumbnailList';
import { CommentAction } from './CommentAction';
import { getSubmissionPhotos } from './getSubmissionPhotos';
import { getStatusLine } from './statusLine';

export interface CommentProps {
  /** ID of the author. */
  userId?: string;
  username?: string;
  /**
   * Passed to the avatar only if it has a `uri`. The first letter of the username is passed along
   * in either case.
   */
  profilePicture?: ImageSource;
  /** Whether the author has created the recipe. */
  isChef?: boolean;
  /** Age of the comment, and whether it was edited. */
  info?: string;
  /** Name of the comment's type, for example "Question". */
  tag?: string;
  message?: string;
  /** Number of stars that the author has given the recipe. */
  rating?: number;
  images?: readonly ImageSource[];
  /**
   * Photos of a comment on its way. If set, they replace `images` altogether, and their `Sending`
   * state blocks the buttons.
   */
  photoSubmission?: CommentPhotoSubmission | null;
  /**
   * Only the value `Comment` brings the stars, the reply button and a body that reacts to presses.
   */
  displayType?: CommentDisplayType;
  likesCount?: number;
  /**
   * On a deleted comment the like button works only while this is true, so a like can be taken
   * back but not added.
   */
  liked?: boolean;
  repliesCount?: number;
  deleted?: boolean;
  /**
   * Blocks the buttons just as a photo submission in the `Sending` state does. The status line
   * doesn't read it.
   */
  isBeingSent?: boolean;
  /** Whether the comment couldn't be sent. */
  hasFailed?: boolean;
  /**
   * Keeps the reply button in place but disables it. To leave the button out, omit `onReply`.
   */
  disableReply?: boolean;
  /**
   * Passed to the thumbnail list as its maximum; 3 if omitted.
   */
  maxThumbnails?: number;
  onLike?: () => void;
  onReply?: () => void;
  onMore?: () => void;
  onCommentPress?: () => void;
}

/**
 * `memo` compares props shallowly, so a parent has to pass the same callbacks, image arrays and
 * submission object again for a render to be skipped.
 */
export const Comment = memo(function Comment(props: CommentProps) {
  const { displayType, photoSubmission, deleted = false, hasFailed = false, disableReply = false } = props;
  const { likesCount = 0, liked = false, repliesCount = 0, onLike, onReply } = props;
  const styles = useStyles();
  const isSending = props.isBeingSent || photoSubmission?.state === CommentPhotoSendState.Sending;
  // The service doesn't have the comment yet in either case, so liking, replying and the menu are
  // all off.
  const isUnsent = isSending || hasFailed;
  // Zero likes give an empty string, which is falsy, so both the text and the label below fall
  // back to "Like". The label picks singular or plural from the full count, not from the shortened
  // text.
  const likes = likesCount > 0 ? shortenNumber(likesCount) : '';
  const textColor = deleted ? 'lowEmphasis' : 'text';

  // Runs before the parent changes `liked`, so the old value tells the direction: the phone
  // vibrates when a like is added, and not when it is removed.
  function like() {
    if (!liked) impactLight();
    onLike?.();
  }
  return (
    <View style={styles.card}>
      <Head {...props} onMore={isUnsent || deleted ? undefined : props.onMore} />
      {!deleted && <Body {...props} />}
      <View style={styles.actions}>
        <CommentAction
          icon={liked ? 'commentLikeOn' : 'commentLikeOff'}
          iconColor={liked ? 'primary' : textColor}
          color={textColor}
          text={likes || 'Like'}
          label={likes ? `${likes} ${likesCount === 1 ? 'like' : 'likes'}` : 'Like'}
          isOn={liked}
          hasSwing={true}
          disabled={isUnsent || (deleted && !liked)}
          onPress={like}
          hitSlop={HIT_SLOP}
        />
        {displayType === CommentDisplayType.Comment && onReply && (
          <CommentAction
            icon="commentReply"
            color={textColor}
            text={repliesCount > 0 ? String(repliesCount) : 'Reply'}
            label={
              repliesCount > 0
                ? `${repliesCount} ${repliesCount === 1 ? 'reply' : 'replies'}: reply`
                : 'Reply'
            }
            disabled={isUnsent || disableReply}
            onPress={onReply}
            hitSlop={{ top: HIT_SLOP, right: HIT_SLOP, bottom: HIT_SLOP }}
          />
        )}
      </View>
    </View>
  );
});

/**
 * Shows the author and the status line, and the menu button if `onMore` is given. Without a
 * `userId` the author's box gets no press handler, so it leads to no profile.
 */
function Head(props: CommentProps) {
  const { userId, username, profilePicture, isChef, hasFailed, onMore } = props;
  const styles = useStyles();
  const lines = useLineLimit();
  const navigation = useAppNavigation();
  return (
    <View style={styles.head}>
      <PressableBox
        onPress={userId ? () => navigation.push(SCREENS.PROFILE_PAGE, { userId }) : undefined}
        style={styles.author}
      >
        <View style={styles.avatar}>
          <Avatar
            size="xSmall"
            image={profilePicture?.uri ? profilePicture : undefined}
            text={username?.charAt(0).toUpperCase()}
            color="bgMain"
          />
        </View>
        <View style={styles.texts}>
          <View style={styles.name}>
            <Typography variant="subhead1" color="text" numberOfLines={lines(1)} style={styles.shrinks}>
              {username}
            </Typography>
            {isChef && <DeprecatedIcon name="chefHat" size={16} color="primary" />}
          </View>
          <Typography variant="overline" color={hasFailed ? 'danger' : 'lowEmphasis'} style={styles.status}>
            {getStatusLine(props)}
          </Typography>
        </View>
      </PressableBox>
      {onMore && (
        <DeprecatedIconButton
          iconName="more"
          size={24}
          color="text"
          accessibilityLabel={`More: ${username ?? 'comment'}`}
          onPress={onMore}
        />
      )}
    </View>
  );
}

/**
 * Shows stars, tag, message and photos in one pressable box. A rating of 0 counts as no rating. A
 * failed comment is dimmed here, while the head shows its status in the danger color.
 */
function Body({
  displayType,
  rating,
  tag,
  message,
  images = [],
  photoSubmission,
  hasFailed,
  maxThumbnails = 3,
  onCommentPress,
}: CommentProps) {
  const styles = useStyles();
  const isComment = displayType === CommentDisplayType.Comment;
  // Both sources are brought into the shape that the thumbnail list takes. An image without a
  // `uri` keeps its place with an empty one, so the number of photos stays right.
  const photos = photoSubmission
    ? getSubmissionPhotos(photoSubmission)
    : images.map(({ uri = '' }) => ({ urlSource: { uri } }));
  // The box and its caption get the same settings, so they agree on whether a press does anything.
  // For a reply `onPress` is undefined.
  const box = { onPress: isComment ? onCommentPress : undefined, hasControls: true };
  return (
    <PressableBox {...box} style={styles.body}>
      {isComment && rating ? (
        <StarRating rating={rating} starSize="small" hasAccessibilityName={true} />
      ) : null}
      {tag ? (
        <View style={styles.tag}>
          <DeprecatedTag variant="outlined" capitalize={false} color={hasFailed ? 'lowEmphasis' : 'text'}>
            {tag}
          </DeprecatedTag>
        </View>
      ) : null}
      <BoxCaption box={box}>
        <Typography variant="body1" color={hasFailed ? 'lowEmphasis' : 'text'}>
          {message}
        </Typography>
      </BoxCaption>
      <ThumbnailList images={photos} max={maxThumbnails} scrollEnabled={false} allowFullscreen={true} />
    </PressableBox>
  );
}

/** Width of the author's picture. The comment's text starts to the right of it. */
const INDENT = 64;

/**
 * The body and the buttons lie outside the head's row, so they repeat the picture's width as left
 * padding to line up with the name.
 */
const useStyles = makeStyles(({ spacing }) => ({
  card: { gap: spacing.s, paddingVertical: spacing.s },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.s },
  author: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  avatar: { width: INDENT },
  texts: { flexShrink: 1 },
  name: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  // Lets a long name shrink. In browsers it would otherwise push the chef's hat icon over the button beside it.
  shrinks: { flexShrink: 1, minWidth: 0 },
  status: { textTransform: 'uppercase' },
  body: { gap: spacing.s, paddingLeft: INDENT },
  tag: { flexDirection: 'row' },
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.ml, paddingLeft: INDENT },
}));
