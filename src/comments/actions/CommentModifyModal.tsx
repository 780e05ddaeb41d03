/*
 * Shows a drawer with the actions for a comment, and replaces them with a text field once the user
 * chooses to edit. Deleting goes through a confirmation dialog instead, and `useDrawerModalStack`
 * tells which of the two is open. The parent owns `isOpen`, while the choice between actions and
 * text field is kept here.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { CommentActions } from '@/comments/card/CommentActions';
import { useSliceActions } from '@/state/access/hooks';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { CommentSubmitter } from '../composer/CommentSubmitter';
import { useDrawerModalStack } from '../reporting/useDrawerModalStack';
import { DeleteCommentDialog } from './DeleteCommentDialog';
import { deleteComment } from './deleteComment';

interface EditorProps {
  comment: Comment;
  onSent: () => void;
}

/**
 * Text field for editing a comment. An edit that isn't sent is stored, and shown when the user edits the comment again.
 */
function Editor({ comment, onSent }: EditorProps) {
  const { forgetCommentPhotos } = useSliceActions('Comment');
  /** Don't remove the photos from the state while the edit is being sent: its request still needs them. */
  const isSent = useRef(false);
  // An effect event reads the current comment when it runs, although the effect below never runs
  // again for new props.
  const leave = useEffectEvent(() => {
    if (!isSent.current) forgetCommentPhotos({ commentId: comment.comment_id });
  });
  // Only the cleanup matters: it runs when the editor is removed, whether the user closes the
  // drawer or sends the edit.
  useEffect(() => () => leave(), []);
  return (
    <CommentSubmitter
      recipeId={comment.recipe_id}
      parentId={comment.parent_id ?? undefined}
      displayType={comment.displayType}
      existingComment={comment}
      focusKeyboard={true}
      ignoreProfileCheck={true}
      onSubmit={() => {
        // Set before `onSent`, because that closes the drawer, and the cleanup must already find
        // the flag when the editor is removed.
        isSent.current = true;
        onSent();
      }}
    />
  );
}

interface Props {
  comment: Comment;
  isOpen: boolean;
  onClose: () => void;
  handleShare: () => void;
}

/** Actions for the user's own comment: edit, share or delete it. */
export function CommentModifyModal({ comment, isOpen, onClose, handleShare }: Props) {
  const { openModal, isDrawerOpen, isModalOpen } = useDrawerModalStack(isOpen);
  const [isEditing, setEditing] = useState(false);
  // Also resets the editing state, so that the drawer opens with the list of actions next time.
  function close() {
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
        title={`${isEditing ? 'EDIT ' : ''}YOUR COMMENT ON ${comment.recipe?.name ?? 'A RECIPE'}`}
      >
        {isEditing ? <Editor comment={comment} onSent={onClose} /> : <CommentActions actions={rows} />}
      </DeprecatedDrawer>
      <DeleteCommentDialog
        isOpen={isModalOpen}
        onCancel={close}
        onDelete={() => {
          // Not awaited: the comment disappears with the optimistic response, and `deleteComment`
          // itself shows a message if the service refuses.
          deleteComment(comment);
          onClose();
        }}
      />
    </>
  );
}
