/*
 * Renders comments as a recipe's full list, as a thread of replies or as the short preview on a
 * recipe's page. `CommentList` creates the row renderer, the handlers and the dialogs once for the
 * whole list. The preview puts the rows into a plain view, while the other two types go through
 * `ScrollingList`, which adds the header, paging, refreshing and the empty states. A row only
 * passes its comment to a handler, which then opens the thread or stores the comment for a dialog.
 */
import { type ReactNode, type RefObject, useRef, useState } from 'react';
import { FlatList, type ScrollViewProps, View } from 'react-native';
import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { PageError } from '@/ui/design/controls/PageError';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DelayedPlaceholder } from '@/ui/shared/DelayedPlaceholder';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { NextPageLoader, type NextPageLoaderProps } from '@/ui/shared/lists/NextPageLoader';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { CommentMoreModal } from '../actions/CommentMoreModal';
import { type CommentHandlers, CommentRow } from './CommentRow';
import type { ListedComment } from './getCommentProps';
import { ResendDrawer } from './ResendDrawer';
import { useScrollToComment } from './useScrollToComment';

type Item = ListedComment;

interface CommentListProps extends Pick<ScrollViewProps, 'onScrollBeginDrag' | 'onMomentumScrollEnd'> {
  comments: readonly Item[];
  listType: 'comments' | 'replies' | 'recipeOverview';
  /** Variables of the list's query. A failed comment that is sent again is put first in that list. */
  queryVariables?: RecipeCommentsVariables;
  /**
   * The comment that the replies belong to. A thread shows a placeholder in its header until this
   * is set.
   */
  parentComment?: Item;
  highlightParentComment?: boolean;
  /** ID of the comment to scroll to and highlight. */
  initialCommentId?: string;
  header?: ReactNode;
  loading?: boolean;
  /**
   * Only shown while the list is empty, and then it takes precedence over `loading`.
   */
  failure?: RetryState;
  isRefetching?: boolean;
  /** Distance from the list's end at which `onEndReached` is called, as a multiple of the list's visible height. */
  onEndReachedThreshold?: number;
  /**
   * Replaces `nextPage.load` when the end is reached. The footer still depends on `nextPage`.
   */
  onEndReached?: () => void;
  nextPage?: NextPageLoaderProps;
  /**
   * Without this, the list can't be pulled down to refresh.
   */
  onRefresh?: () => void;
  /** Called instead of opening the comment's thread. */
  onReply?: () => void;
  forwardedRef?: RefObject<FlatList<Item> | null>;
}

/** Number of rows in the first render: about one screen. The list renders the other rows afterwards. */
const ROWS_AT_FIRST = 5;

// Returns the key of a row. It includes the type, because a failed edit has the same ID as the original comment, and
// the list shows both.
const keyOf = ({ __typename, comment_id }: Item) => `${__typename} ${comment_id}`;

export function CommentList(props: CommentListProps) {
  const { comments, listType, initialCommentId } = props;
  const { handlers, dialogs } = useCommentHandlers(props);
  const isIndented = listType === 'replies';
  const renderComment = (comment: Item) => (
    <CommentRow
      key={keyOf(comment)}
      {...{ comment, isIndented, ...handlers }}
      isHighlighted={comment.comment_id === initialCommentId}
    />
  );
  // A recipe's page contains more than comments and scrolls as a whole, so don't use a scrolling list there.
  if (listType === 'recipeOverview') {
    // The header, loading, failure and paging props have no effect in this layout.
    return (
      <View>
        {comments.map(renderComment)}
        {dialogs}
      </View>
    );
  }
  return <ScrollingList {...props} {...{ renderComment, handlers, dialogs }} />;
}

interface ScrollingProps extends CommentListProps {
  renderComment: (comment: Item) => ReactNode;
  handlers: CommentHandlers;
  dialogs: ReactNode;
}

/**
 * This is a separate component so that its hooks don't run for the preview, which returns before
 * it. Hooks can't be called conditionally within `CommentList` itself.
 */
function ScrollingList({ renderComment, handlers, dialogs, ...props }: ScrollingProps) {
  const { comments, listType, parentComment, highlightParentComment, header, initialCommentId } = props;
  const { loading, failure, isRefetching = false, nextPage, onRefresh } = props;
  const styles = useStyles();
  const ownRef = useRef<FlatList<Item>>(null);
  // The caller's ref is used if there is one, so that the caller and `useScrollToComment` control
  // the same list.
  const list = props.forwardedRef ?? ownRef;
  // A `FlatList` can't scroll straight to a row that it hasn't measured yet, and at first only a
  // few rows are rendered. It then calls this handler instead.
  const onScrollToIndexFailed = useScrollToComment(list, comments, initialCommentId);
  const end = useEndReached(comments, props.onEndReached ?? nextPage?.load, props.onEndReachedThreshold);
  const isThread = listType === 'replies';
  // The parent comment is part of the header, so it scrolls together with its replies. With
  // `handled`, a tap on a button in a row works while the keyboard is open, instead of only
  // closing the keyboard. The dialogs are placed beside the list, so they don't depend on which
  // rows are currently rendered.
  return (
    <>
      <FlatList
        {...end}
        onScrollBeginDrag={props.onScrollBeginDrag}
        onMomentumScrollEnd={props.onMomentumScrollEnd}
        ref={list}
        data={comments}
        keyExtractor={keyOf}
        initialNumToRender={ROWS_AT_FIRST}
        renderItem={({ item }) => renderComment(item) as React.ReactElement}
        keyboardShouldPersistTaps="handled"
        onScrollToIndexFailed={onScrollToIndexFailed}
        refreshControl={
          onRefresh && <RefreshControlLoader refreshing={isRefetching} onRefresh={() => onRefresh()} />
        }
        ListHeaderComponent={
          <>
            {header}
            {isThread &&
              (parentComment ? (
                <CommentRow
                  comment={parentComment}
                  isParent={true}
                  isHighlighted={highlightParentComment}
                  {...handlers}
                />
              ) : (
                <Placeholders count={1} />
              ))}
          </>
        }
        ListEmptyComponent={<Empty {...{ listType, parentComment, loading, failure }} />}
        ListFooterComponent={
          nextPage && (
            <View style={styles.footer}>
              <NextPageLoader {...nextPage} />
            </View>
          )
        }
        style={styles.list}
        contentContainerStyle={[styles.content, comments.length === 0 && styles.emptyContent]}
      />
      {dialogs}
    </>
  );
}

function Placeholders({ count, isIndented }: { count: number; isIndented?: boolean }) {
  return (
    <SkeletonLoader>
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: all placeholders are the same
        <Loader key={index} variant="commentCard" isIndented={isIndented} />
      ))}
    </SkeletonLoader>
  );
}

function Empty({
  listType,
  parentComment,
  loading,
  failure,
}: Pick<CommentListProps, 'listType' | 'parentComment' | 'loading' | 'failure'>) {
  const isThread = listType === 'replies';
  // A parent without replies is already the whole thread, so nothing is shown below it, not even a
  // failure. If the parent isn't known yet, the checks below decide.
  if (isThread && parentComment && !parentComment.replies_count) return null;
  if (failure) return <LoadFailure {...failure} />;
  if (loading) {
    return (
      <DelayedPlaceholder>
        <Placeholders count={isThread ? 2 : 3} isIndented={isThread} />
      </DelayedPlaceholder>
    );
  }
  // Reached when nothing is loading and nothing failed. A thread stays blank here, because its
  // header already shows a comment or a placeholder.
  return isThread ? null : <PageError illustration="missing5" text="No comments to show." />;
}

function useCommentHandlers({ queryVariables, onReply }: CommentListProps) {
  const navigation = useAppNavigation();
  const ownId = useAppSelector(userIdSelector);
  // The comment and the open state are stored separately. Closing a dialog only resets the open
  // state, so the dialog stays mounted with its comment instead of vanishing at once.
  const [chosen, setChosen] = useState<Item>();
  const [isMoreOpen, setMoreOpen] = useState(false);
  const [failed, setFailed] = useState<Item>();
  const [isResendOpen, setResendOpen] = useState(false);

  const openThread = useStableCallback(({ comment_id: parentCommentId }: Item, focusKeyboard: boolean) => {
    if (onReply) return onReply();
    // `push` adds a new screen even if another thread is already open, so going back leads to the
    // previous one.
    navigation.push(SCREENS.REPLIES, { parentCommentId, focusKeyboard, noNavigationBanner: true });
  });
  const openMore = useStableCallback((comment: Item) => {
    setChosen(comment);
    setMoreOpen(true);
  });
  const sendAgain = useStableCallback((comment: Item) => {
    setFailed(comment);
    setResendOpen(true);
  });
  // Each dialog is mounted when its first comment is chosen. The key gives `CommentMoreModal` a
  // fresh state for every other comment. IDs are compared as strings, so 7 and '7' count as the
  // same user, who gets the options to modify the comment instead of reporting it.
  const dialogs = (
    <>
      {chosen && (
        <CommentMoreModal
          key={chosen.comment_id}
          type={String(chosen.user_id) === String(ownId) ? 'modify' : 'report'}
          comment={chosen}
          isOpen={isMoreOpen}
          onClose={() => setMoreOpen(false)}
        />
      )}
      {failed && (
        <ResendDrawer
          comment={failed}
          queryVariables={queryVariables}
          isOpen={isResendOpen}
          onClose={() => setResendOpen(false)}
        />
      )}
    </>
  );
  return { handlers: { openThread, openMore, sendAgain }, dialogs };
}

const useStyles = makeStyles(({ spacing }) => ({
  list: { flex: 1 },
  content: { paddingBottom: spacing.sm },
  // Don't stretch a list with comments. Its height must change with each page, or the next one isn't requested.
  emptyContent: { flexGrow: 1 },
  footer: { marginTop: spacing.s },
}));
