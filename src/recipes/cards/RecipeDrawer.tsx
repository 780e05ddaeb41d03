import { memo, useRef } from 'react';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { useShareRecipe } from '@/links/useShareRecipe';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import type { RecipeSummary } from '@/state/recipe/types';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { suggestEdit } from './suggestEdit';

export interface RecipeDrawerProps {
  open: boolean;
  /** Called when the drawer should close, and again when it has closed. */
  onClosed: () => void;
  recipe?: Partial<Pick<RecipeSummary, 'recipe_id' | 'name' | 'cover_photo'>> & { description?: string };
  /** Called when the drawer has closed after "Share Ingredients". Without this callback, that row is hidden. */
  onShareIngredientDrawerOpen?: () => void;
}

export const RecipeDrawer = memo(function RecipeDrawer({
  open,
  onClosed,
  recipe = {},
  onShareIngredientDrawerOpen,
}: RecipeDrawerProps) {
  const { recipe_id = '', name = '', cover_photo: imageUrl } = recipe;
  const share = useShareRecipe({ ...recipe, recipe_id });

  // Run the action only after the drawer has closed. Until then, a phone can't show its own dialogs, for example for
  // sharing.
  const nextAction = useRef<() => void>(undefined);
  const closeThenRun = (action: () => void) => () => {
    nextAction.current = action;
    onClosed();
  };
  function onDrawerClosed() {
    onClosed();
    nextAction.current?.();
    nextAction.current = undefined;
  }
  function shareRecipe() {
    share();
    logClick(SCREENS.RECIPE_OVERVIEW, {
      feature_code: 'shopping',
      component_name: 'share_recipe_oview_drawer',
      component_content: 'recipe',
      component_content_id: recipe_id,
    });
  }
  return (
    <DeprecatedDrawer
      isOpen={open}
      onClosed={onDrawerClosed}
      size="small"
      overflowSize="medium"
      headerVariant="header2"
      avatarImage={{ uri: resizedImageUrl({ imageUrl, size: '128' }) }}
      title={name}
      subtitle="RECIPE"
    >
      <Row title="Share Recipe" icon="share" onPress={closeThenRun(shareRecipe)} />
      {onShareIngredientDrawerOpen && (
        <Row title="Share Ingredients" icon="share" onPress={closeThenRun(onShareIngredientDrawerOpen)} />
      )}
      <Row title="Report a Suggested Edit" icon="review" onPress={closeThenRun(() => suggestEdit(recipe))} />
    </DeprecatedDrawer>
  );
});

interface RowProps {
  title: string;
  icon: AnyIconName;
  onPress: () => void;
}

const Row = ({ title, icon, onPress }: RowProps) => (
  <DeprecatedListItem
    role="button"
    title={title}
    hasPadding={true}
    actionElement={<DeprecatedIcon name={icon} size={24} color="text" />}
    onPress={onPress}
  />
);
