import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { SCREENS } from '@/navigation/screens';
import { toasts } from '@/ui/design/toast/toasts';
import { lead } from '@/ui/shared/lead';

/** Says that a comment was not sent. A press leads to where it waits. */
export function tellFailure({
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
      // The person may be writing something else by now.
      if (parent_id) lead({ name: SCREENS.REPLIES, params: { parentCommentId: parent_id } });
      else lead({ name: SCREENS.COMMENTS, params: { recipeId: recipe_id } });
    },
  });
}
