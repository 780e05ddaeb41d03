import { memo } from 'react';
import { getDeviceName } from '@/base/catalogue/appliances';
import { secondsToTimeText } from '@/base/time/durations';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import type { RecipeSummary } from '@/state/recipe/types';
import { RecipeListItem } from '../lists/RecipeListItem';

interface Props {
  recipe: RecipeSummary;
  onPress: () => void;
}

export const ResultRow = memo(function ResultRow({ recipe, onPress }: Props) {
  const { name = '', cover_photo: imageUrl, device_used, difficulty_level = '', total_time } = recipe;
  const author = recipe.profiles?.[0]?.profile;
  return (
    <RecipeListItem
      device={getDeviceName(device_used)}
      name={name}
      source={imageUrl ? { uri: resizedImageUrl({ imageUrl }) } : undefined}
      diets={(recipe.tags ?? []).flatMap(({ tag }) => (tag?.type === 'diet' ? tag : []))}
      applianceName={recipe.appliance?.name}
      time={secondsToTimeText(total_time)}
      difficulty={difficulty_level}
      username={author?.username as string | undefined}
      onPress={onPress}
    />
  );
});
