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
  /** Called when the drawer should close, and when it has gone. */
  onClosed: () => void;
  recipe?: Partial<Pick<RecipeSummary, 'recipe_id' | 'name' | 'cover_photo'>> & { description?: string };
  /** Offers the ingredients, too. Called when the drawer has gone. */
  onShareIngredientDrawerOpen?: () => void;
}

/** What else can be done with a recipe. */
export const RecipeDrawer = memo(function RecipeDrawer({
  open,
  onClosed,
  recipe = {},
  onShareIngredientDrawerOpen,
}: RecipeDrawerProps) {
  const { recipe_id = '', name = '', cover_photo: imageUrl } = recipe;
  const share = useShareRecipe({ ...recipe, recipe_id });

  // A phone shows its own sheets only when no drawer is on its way.
  const next = useRef<() => void>(undefined);
  const leaveFor = (action: () => void) => () => {
    next.current = action;
    onClosed();
  };
  function onGone() {
    onClosed();
    next.current?.();
    next.current = undefined;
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
      onClosed={onGone}
      size="small"
      overflowSize="medium"
      headerVariant="header2"
      avatarImage={{ uri: resizedImageUrl({ imageUrl, size: '128' }) }}
      title={name}
      subtitle="RECIPE"
    >
      <Row title="Share Recipe" icon="share" onPress={leaveFor(shareRecipe)} />
      {onShareIngredientDrawerOpen && (
        <Row title="Share Ingredients" icon="share" onPress={leaveFor(onShareIngredientDrawerOpen)} />
      )}
      <Row title="Report a Suggested Edit" icon="review" onPress={leaveFor(() => suggestEdit(recipe))} />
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
