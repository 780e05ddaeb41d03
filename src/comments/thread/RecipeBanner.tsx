import { View } from 'react-native';
import { getDeviceName } from '@/base/catalogue/appliances';
import type { CommentRecipe } from '@/cloud/graphql/documents/commentTypes';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { AnimatedImage } from '@/ui/design/controls/AnimatedImage';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Opens the recipe of a thread. Shown to users who didn't come from the recipe. */
export function RecipeBanner({ recipe }: { recipe: CommentRecipe }) {
  const { recipe_id: recipeId, name, device_used, cover_photo } = recipe;
  const styles = useStyles();
  const navigation = useAppNavigation();
  const open = () =>
    navigation.push(SCREENS.RECIPE_OVERVIEW, {
      recipeId,
      analytics: { screen_content: name, screen_content_id: recipeId, model_number: device_used },
    });
  return (
    <View style={styles.banner}>
      <DeprecatedListItem
        title={getDeviceName(device_used ?? undefined)}
        description={name ?? undefined}
        hasArrow={true}
        arrowColor="primary"
        meta={
          <AnimatedImage
            source={{ uri: resizedImageUrl({ imageUrl: cover_photo, size: '128' }) }}
            style={styles.picture}
          />
        }
        onPress={open}
      />
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  banner: { paddingHorizontal: spacing.sm },
  picture: { width: 48, height: 48, borderRadius: 16 },
}));
