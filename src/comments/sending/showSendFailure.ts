import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { SCREENS } from '@/navigation/screens';
import { toasts } from '@/ui/design/toast/toasts';
import { navigateToTarget } from '@/ui/shared/navigateToTarget';

/** Shows a message that a comment wasn't sent. A press on it opens the page where the comment can be sent again. */
export function showSendFailure({
  parent_id,
  recipe_id,
  recipe,
}: Pick<Comment, 'parent_id' | 'recipe_id' | 'recipe'>): void {
  const subject = recipe?.name ? `Your comment on ${recipe.name}` : 'Your comment';
  toasts.show({
    type: 'custom',
    text1: 'COMMENT FAILED',
    text2: `${subject} failed to send. Please try again`,
    onPress() {
      toasts.hide();
      // The user may be writing on another page by now. `navigateToTarget` keeps that page open below.
      if (parent_id) navigateToTarget({ name: SCREENS.REPLIES, params: { parentCommentId: parent_id } });
      else navigateToTarget({ name: SCREENS.COMMENTS, params: { recipeId: recipe_id } });
    },
  });
}
