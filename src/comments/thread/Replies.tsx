import { useRef, useState } from 'react';
import type { FlatList } from 'react-native';
import { CommentDisplayType } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { CommentSubmitter } from '../composer/CommentSubmitter';
import { isDeleted } from '../data/isDeleted';
import { CommentList } from '../list/CommentList';
import type { ListedComment } from '../list/getCommentProps';
import { CommentSubscription } from '../live/CommentSubscription';
import { CommentScreenFrame } from '../screen/CommentScreenFrame';
import { useScrollAfterSend } from '../screen/useScrollAfterSend';
import { NewRepliesBanner } from './NewRepliesBanner';
import { RecipeBanner } from './RecipeBanner';
import { useNewReplies } from './useNewReplies';
import { useThread } from './useThread';

interface Props {
  route: {
    params: {
      parentCommentId: string;
      /** ID of the reply to scroll to. */
      commentId?: string;
      highlightParentComment?: boolean;
      focusKeyboard?: boolean;
      /** Whether to hide the link to the recipe. True if the user came from there. */
      noNavigationBanner?: boolean;
    };
  };
}

export function Replies({ route: { params } }: Props) {
  const { parentCommentId, commentId, highlightParentComment, focusKeyboard, noNavigationBanner } = params;
  const { parent, replies, failed, isLoading, isGone, failure } = useThread(parentCommentId);
  const { t } = useTranslation('portal', { keyPrefix: 'noContentModal' });
  const recipeId = parent?.recipe_id ?? '';

  const list = useRef<FlatList<ListedComment>>(null);
  const scrollToEnd = () => list.current?.scrollToEnd({ animated: true });
  const scrollAfterSend = useScrollAfterSend(scrollToEnd);
  const newReplies = useNewReplies(replies);
  /** Reply that the last press on the banner has scrolled to. Later replies wait for the next press. */
  const [followedId, setFollowedId] = useState<string>();
  const isDragging = useRef(false);
  const [isWriting, setWriting] = useState(Boolean(focusKeyboard));

  function showNewReplies() {
    setFollowedId(newReplies.newestId);
    scrollToEnd();
    newReplies.forget();
  }
  const recipe = parent?.recipe;
  return (
    <CommentScreenFrame
      navBar={<NavBar title="Replies" leftComponent="backButton" hasBorderBottom={false} />}
    >
      <CommentSubscription recipeId={recipeId} />
      {!noNavigationBanner && recipe?.recipe_id && recipe.name ? <RecipeBanner recipe={recipe} /> : null}
      {isGone ? (
        <PageError text={t('description')} isFailure={true} />
      ) : failure ? (
        <LoadFailure {...failure} />
      ) : (
        <CommentList
          listType="replies"
          comments={[...replies, ...failed]}
          parentComment={parent}
          highlightParentComment={highlightParentComment}
          initialCommentId={followedId ?? commentId}
          loading={isLoading}
          onReply={() => setWriting(true)}
          onEndReachedThreshold={0}
          onEndReached={() => isDragging.current && newReplies.hide()}
          onScrollBeginDrag={() => {
            isDragging.current = true;
          }}
          onMomentumScrollEnd={() => {
            isDragging.current = false;
          }}
          forwardedRef={list}
        />
      )}
      {parent && !isDeleted(parent) && (
        <CommentSubmitter
          recipeId={recipeId}
          parentId={parentCommentId}
          displayType={CommentDisplayType.Reply}
          placeholder={`Reply to ${parent.user_profile?.username ?? ''}`.trim()}
          focusKeyboard={isWriting}
          onBlur={() => setWriting(false)}
          onSubmit={() => {
            newReplies.forget();
            scrollAfterSend();
          }}
        />
      )}
      <NewRepliesBanner
        count={newReplies.isShown ? newReplies.count : 0}
        onPress={showNewReplies}
        onClose={newReplies.forget}
      />
    </CommentScreenFrame>
  );
}
