import type { Comment } from '@/cloud/graphql/documents/commentTypes';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { toasts } from '@/ui/design/toast/toasts';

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
      if (parent_id) navigate(SCREENS.REPLIES, { parentCommentId: parent_id });
      else navigate(SCREENS.COMMENTS, { recipeId: recipe_id });
    },
  });
}
