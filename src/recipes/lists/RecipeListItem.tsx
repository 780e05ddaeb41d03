import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { View } from 'react-native';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { DeprecatedListCard } from '@/ui/shared/listCard/DeprecatedListCard';
import { IconWithText } from '@/ui/shared/listCard/IconWithText';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';

const PICTURE_SIZE = 80;
/** Largest number of tags in a row. More tags would need a second line. */
const MAX_TAGS = 2;

interface Props {
  /** Name of the appliance that the recipe is for. */
  device: string;
  name: string;
  source?: ImageSource;
  diets: readonly { name?: string | null }[];
  /** Total time as text. */
  time: string;
  difficulty: string;
  /** What the food is cooked in, for example a grill. Replaces the diets. */
  applianceName?: string;
  /** User name of the recipe's author. */
  username?: string | null;
  onPress: () => void;
}

export const RecipeListItem = memo(function RecipeListItem({
  device,
  name,
  source,
  diets,
  time,
  difficulty,
  applianceName,
  username,
  onPress,
}: Props) {
  const styles = useStyles();
  const tags = applianceName ? [applianceName] : diets.slice(0, MAX_TAGS).map((diet) => diet.name);
  return (
    <DeprecatedListCard
      title={device}
      description={name}
      caption={username || undefined}
      hasArrow={true}
      onPress={onPress}
      meta={<StyledImage source={source} width={PICTURE_SIZE} height={PICTURE_SIZE} style={styles.picture} />}
    >
      <View style={styles.line}>
        <IconWithText iconName="time" text={time} />
        <IconWithText iconName="difficulty" text={difficulty} />
      </View>
      <View style={styles.tags}>
        {tags.map((tag) =>
          tag ? (
            <DeprecatedTag key={tag} color="lowEmphasis">
              {tag}
            </DeprecatedTag>
          ) : null,
        )}
      </View>
    </DeprecatedListCard>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  picture: { borderRadius: 4, backgroundColor: colors.bgContent },
  line: { flexDirection: 'row', flexWrap: 'wrap' },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs, marginTop: spacing.xs },
}));
