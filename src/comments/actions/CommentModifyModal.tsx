import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { CommentActions } from '@/comments/card/CommentActions';
import { useSliceActions } from '@/state/access/hooks';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { CommentSubmitter } from '../composer/CommentSubmitter';
import { useDrawerModalStack } from '../reporting/useDrawerModalStack';
import { DeleteCommentDialog } from './DeleteCommentDialog';
import { deleteComment } from './deleteComment';

interface Props {
  comment: Comment;
  isOpen: boolean;
  onClose: () => void;
  handleShare: () => void;
}

/** What people can do with their own comment. */
export function CommentModifyModal({ comment, isOpen, onClose, handleShare }: Props) {
  const { forgetCommentPhotos } = useSliceActions('Comment');
  const { openModal, isDrawerOpen, isModalOpen } = useDrawerModalStack(isOpen);
  const [isEditing, setEditing] = useState(false);
  const { comment_id, recipe_id, recipe, displayType } = comment;

  /** From then on the photos belong to the request. */
  const isSent = useRef(false);
  function submit() {
    isSent.current = true;
    onClose();
  }
  /** Photos that were added or taken away don't count. */
  function cancelEdit() {
    if (isEditing && !isSent.current) forgetCommentPhotos({ commentId: comment_id });
  }
  const leave = useEffectEvent(cancelEdit);
  useEffect(() => () => leave(), []);
  function close() {
    cancelEdit();
    isSent.current = false;
    setEditing(false);
    onClose();
  }
  const rows = [
    { title: 'Edit', icon: 'edit', color: 'text', onPress: () => setEditing(true) },
    { title: 'Share', icon: 'share', color: 'text', onPress: handleShare },
    { title: 'Delete', icon: 'delete', color: 'danger', onPress: openModal },
  ] as const;
  return (
    <>
      <DeprecatedDrawer
        isOpen={isDrawerOpen}
        onClosed={close}
        size="small"
        overflowSize="large"
        avoidKeyboard={true}
        title={`${isEditing ? 'EDIT ' : ''}YOUR COMMENT ON ${recipe?.name ?? 'A RECIPE'}`}
      >
        {isEditing ? (
          <CommentSubmitter
            recipeId={recipe_id}
            parentId={comment.parent_id ?? undefined}
            displayType={displayType}
            existingComment={comment}
            focusKeyboard={true}
            ignoreProfileCheck={true}
            onSubmit={submit}
          />
        ) : (
          <CommentActions actions={rows} />
        )}
      </DeprecatedDrawer>
      <DeleteCommentDialog
        isOpen={isModalOpen}
        onCancel={close}
        onDelete={() => {
          deleteComment(comment);
          onClose();
        }}
      />
    </>
  );
}
