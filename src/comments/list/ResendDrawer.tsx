import type { Comment, RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { CommentSubmitter } from '../composer/CommentSubmitter';

interface Props {
  comment: Comment;
  queryVariables?: RecipeCommentsVariables;
  isOpen: boolean;
  onClose: () => void;
}

/** Offers to send a comment again that could not be sent. */
export function ResendDrawer({ comment, queryVariables, isOpen, onClose }: Props) {
  const { recipe, recipe_id, parent_id, displayType } = comment;
  const subject = recipe?.name ? `Your comment on ${recipe.name}` : 'Your comment';
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      onClosed={onClose}
      size="small"
      overflowSize="large"
      avoidKeyboard={true}
      title="Comment Failed"
      subtitle={`${subject} failed to send. Please try again.`}
    >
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
  );
}
