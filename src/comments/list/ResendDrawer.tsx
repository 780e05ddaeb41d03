/*
 * Shows a drawer for a failed comment, with a composer that holds the comment and a Delete item
 * that leads to a confirmation dialog. `useDrawerModalStack` turns the single `isOpen` prop into
 * separate states for the drawer and the dialog. Sending, cancelling, confirming the deletion and
 * closing the drawer all end in `onClose`, so the owner has to keep just one open state.
 */
import type { Comment, RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { DeleteCommentDialog } from '../actions/DeleteCommentDialog';
import { CommentSubmitter } from '../composer/CommentSubmitter';
import { useDrawerModalStack } from '../reporting/useDrawerModalStack';
import { discardFailedComment } from '../sending/discardComment';

interface Props {
  comment: Comment;
  queryVariables?: RecipeCommentsVariables;
  isOpen: boolean;
  onClose: () => void;
}

/** Offers to send a failed comment again or to delete it. */
export function ResendDrawer({ comment, queryVariables, isOpen, onClose }: Props) {
  const { openModal, isDrawerOpen, isModalOpen } = useDrawerModalStack(isOpen);
  // These values go to the composer, so that a reply is sent again as a reply to the same parent.
  // A null `parent_id` becomes undefined there. The composer's `key` is the comment's ID, so
  // another failed comment gets a fresh composer instead of the text typed for the previous one.
  const { recipe, recipe_id, parent_id, displayType } = comment;
  const subject = recipe?.name ? `Your comment on ${recipe.name}` : 'Your comment';
  return (
    <>
      <DeprecatedDrawer
        isOpen={isDrawerOpen}
        onClosed={onClose}
        size="small"
        overflowSize="large"
        avoidKeyboard={true}
        title="Comment Failed"
        subtitle={`${subject} failed to send. Please try again.`}
      >
        <DeprecatedListItem
          role="button"
          title="Delete"
          titleVariant="subhead1"
          titleTextTransform="none"
          color="danger"
          hasPadding={true}
          meta={<DeprecatedIcon name="delete" size={24} color="danger" />}
          onPress={openModal}
        />
        <CommentSubmitter
          key={comment.comment_id}
          recipeId={recipe_id}
          parentId={parent_id ?? undefined}
          displayType={displayType}
          existingComment={comment}
          queryVariables={queryVariables}
          focusKeyboard={true}
          ignoreProfileCheck={true}
          onSubmit={onClose}
        />
      </DeprecatedDrawer>
      <DeleteCommentDialog
        isOpen={isModalOpen}
        onCancel={onClose}
        onDelete={() => {
          // Nothing is discarded until the dialog is confirmed: cancelling calls `onClose` alone.
          discardFailedComment(comment);
          onClose();
        }}
      />
    </>
  );
}
