import { useEffect, useState } from 'react';
import { config } from '@/base/config';
import { processEndpoint } from '@/cloud/rest/endpoint';
import { processFetchResponse } from '@/cloud/rest/fetchApi';
import { defaultHttpInstance } from '@/cloud/rest/instances';
import { callOperation, type DataOf } from '@/cloud/rest/operation';
import { RecipesApi } from '@/cloud/rest/recipes';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import type { RecipeSummary } from '@/state/recipe/types';
import { ListItem } from '@/ui/design/controls/ListItem';
import { Typography } from '@/ui/design/theme/Typography';

async function fetchRecipes(): Promise<RecipeSummary[]> {
  const response = await callOperation({
    name: 'searchRecipes',
    row: RecipesApi.searchRecipes,
    params: ['', '', 'recipe_id,name,device_used', 50],
    configuration: {},
    baseUrl: processEndpoint({ endpoint: config.PRISMA_ENDPOINT, service: 'recipes' }) ?? '',
    send: defaultHttpInstance,
  });
  const { hits } = processFetchResponse(response) as DataOf<typeof RecipesApi.searchRecipes>;
  return (hits?.hits ?? []).map(({ _source }) => _source);
}

/** The door to every recipe. */
export default function GuidedRecipes() {
  const [recipes, setRecipes] = useState<RecipeSummary[]>([]);
  useEffect(() => {
    // Without the service the list stays empty.
    fetchRecipes().then(setRecipes, () => {});
  }, []);
  if (recipes.length === 0) return <Typography color="textSecondary">No recipes</Typography>;
  return recipes.map(({ recipe_id: recipeId, name, device_used }) => (
    <ListItem
      key={recipeId}
      title={`${name} (${device_used})`}
      onPress={() => navigate(SCREENS.RECIPE_OVERVIEW, { recipeId })}
    />
  ));
}
