/*
 * Renders one comment of a list: the record goes through `getCommentProps` to the `Comment` card,
 * and the card's presses go back to the handlers with the same record. A failed comment takes a
 * branch of its own, in which the whole row is one button that sends it again. The hooks run
 * before that branch, so their order stays the same when a comment fails or recovers between
 * renders.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { getInertProps } from '@/ui/design/controls/drawer/inertProps';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTimeAgo } from '@/ui/shared/useTimeAgo';
import { Comment } from '../card/Comment';
import { getStatusLine } from '../card/statusLine';
import { useCommentToggleLike } from '../live/useCommentToggleLike';
import { getCommentProps, type ListedComment } from './getCommentProps';
import { Highlight } from './Highlight';

export interface CommentHandlers {
  openThread: (comment: ListedComment, focusKeyboard: boolean) => void;
  openMore: (comment: ListedComment) => void;
  sendAgain: (comment: ListedComment) => void;
}

interface Props extends CommentHandlers {
  comment: ListedComment;
  /** Whether this is the comment to which all others in the list reply. */
  isParent?: boolean;
  isIndented?: boolean;
  isHighlighted?: boolean;
}

/**
 * `memo` compares the props shallowly, so a list that passes new handler functions on each render
 * makes its rows render again.
 */
export const CommentRow = memo(function CommentRow(props: Props) {
  const { comment, isParent = false, isIndented = false, isHighlighted = false } = props;
  const { openThread, openMore, sendAgain } = props;
  const styles = useStyles({ isIndented });
  const toggleLike = useCommentToggleLike();
  const commentProps = getCommentProps(comment, useTimeAgo(comment.created_at));
  const maxThumbnails = isIndented ? 2 : 3;

  // The pressable comes after the card and fills the row, so it takes the presses in place of the
  // card's own buttons. Its label repeats the status and message, because the card below it is
  // inert.
  if (commentProps.hasFailed) {
    return (
      <View style={styles.row}>
        <View {...getInertProps(true)} pointerEvents="none">
          <Comment {...commentProps} maxThumbnails={maxThumbnails} />
        </View>
        <PressableOpacity
          aria-label={`${getStatusLine(commentProps)} ${commentProps.message ?? ''}`}
          onPress={() => sendAgain(comment)}
          style={StyleSheet.absoluteFill}
        />
      </View>
    );
  }
  // Reply is disabled only on a deleted parent. On another deleted comment it still opens the
  // thread, but without the keyboard.
  return (
    <View style={styles.row}>
      <Comment
        {...commentProps}
        maxThumbnails={maxThumbnails}
        disableReply={isParent && commentProps.deleted}
        onLike={() => toggleLike(comment)}
        onMore={() => openMore(comment)}
        onReply={() => openThread(comment, !commentProps.deleted)}
        onCommentPress={isParent ? undefined : () => openThread(comment, false)}
      />
      {isHighlighted && <Highlight />}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }, { isIndented }: { isIndented: boolean }) => ({
  row: { paddingHorizontal: spacing.sm, paddingLeft: spacing.sm + (isIndented ? 56 : 0) },
}));
