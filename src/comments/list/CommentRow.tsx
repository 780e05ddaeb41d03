import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { outOfReach } from '@/ui/design/controls/drawer/outOfReach';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTimeAgo } from '@/ui/shared/useTimeAgo';
import { Comment } from '../card/Comment';
import { getStatusLine } from '../card/statusLine';
import { useCommentToggleLike } from '../live/useCommentToggleLike';
import { describeComment, type ListedComment } from './describeComment';
import { Highlight } from './Highlight';

export interface CommentHandlers {
  openThread: (comment: ListedComment, focusKeyboard: boolean) => void;
  openMore: (comment: ListedComment) => void;
  sendAgain: (comment: ListedComment) => void;
}

interface Props extends CommentHandlers {
  comment: ListedComment;
  /** It is the comment that the others of the list answer. */
  isParent?: boolean;
  isIndented?: boolean;
  isHighlighted?: boolean;
}

/** A comment in its list. */
export const CommentRow = memo(function CommentRow(props: Props) {
  const { comment, isParent = false, isIndented = false, isHighlighted = false } = props;
  const { openThread, openMore, sendAgain } = props;
  const styles = useStyles({ isIndented });
  const toggleLike = useCommentToggleLike();
  const facts = describeComment(comment, useTimeAgo(comment.created_at));
  const maxThumbnails = isIndented ? 2 : 3;

  if (facts.hasFailed) {
    return (
      <View style={styles.row}>
        <View {...outOfReach(true)} pointerEvents="none">
          <Comment {...facts} maxThumbnails={maxThumbnails} />
        </View>
        <PressableOpacity
          aria-label={`${getStatusLine(facts)} ${facts.message ?? ''}`}
          onPress={() => sendAgain(comment)}
          style={StyleSheet.absoluteFill}
        />
      </View>
    );
  }
  return (
    <View style={styles.row}>
      <Comment
        {...facts}
        maxThumbnails={maxThumbnails}
        disableReply={isParent && facts.deleted}
        onLike={() => toggleLike(comment)}
        onMore={() => openMore(comment)}
        onReply={() => openThread(comment, !facts.deleted)}
        onCommentPress={isParent ? undefined : () => openThread(comment, false)}
      />
      {isHighlighted && <Highlight />}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }, { isIndented }: { isIndented: boolean }) => ({
  row: { paddingHorizontal: spacing.sm, paddingLeft: spacing.sm + (isIndented ? 56 : 0) },
}));
