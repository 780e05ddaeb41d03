/*
 * Chooses and draws the picture for a cook or a notification. The category decides which helper
 * makes the choice, and the shape of its result decides the drawing: a named image, an icon in an
 * avatar, or a picture from a source. All three fill the same square frame, so the texts beside
 * them line up.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import {
  getCookingCategoryImageObj,
  getNotificationImageObj,
  type HistoryPictureData,
} from '@/cloud/graphql/media/pictureChoice';
import { getToafHistoryIconName } from '@/history/records/cardTexts';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  /** Category of the cook. Missing if the data belongs to a notification. */
  cookingCategory?: CookingCategory | null;
  data: HistoryPictureData;
}

const SIZE = 80;

/** Picture at the left of a past cook or a notification. */
export const ListIconCard = memo(function ListIconCard({ cookingCategory, data }: Props) {
  const styles = useStyles();
  // Compares with undefined and null explicitly, because a category of 0 or -1 still means a cook.
  const isNotification = cookingCategory === undefined || cookingCategory === null;
  const choice = isNotification
    ? getNotificationImageObj(data)
    : getCookingCategoryImageObj({ type: cookingCategory, data }, getToafHistoryIconName);

  // The choice has a different property for each kind, so testing for the property also narrows
  // its type.
  if ('image' in choice) {
    return (
      <View style={styles.box}>
        <DeprecatedIcon name={choice.image as AnyIconName} size={SIZE} brightness={true} noTint={true} />
      </View>
    );
  }
  if ('icon' in choice) {
    return (
      <View style={styles.box}>
        <View>
          <Avatar
            icon={choice.icon as AnyIconName}
            variant="contained"
            backgroundColor="bgContent"
            brightness={true}
            shadow={false}
          />
        </View>
      </View>
    );
  }
  // Photos of guided cooks fill the frame and may need turning. Other pictures are drawings, which
  // keep a margin and are never turned.
  const isPhoto = cookingCategory === COOKING_CATEGORY.GUIDED_COOKING;
  return (
    <View style={styles.picture}>
      <StyledImage
        source={choice.imageSource}
        style={[isPhoto ? styles.photo : styles.drawing, isPhoto && choice.rotate && styles.turned]}
      />
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => {
  // Shared by both containers. A drawing loses `spacing.s` on each side: if that were 8, it would
  // measure 80 - 16 = 64. A photo is square, so a turn by 90 degrees still fills the frame.
  const frame = { width: SIZE, height: SIZE, borderRadius: spacing.radiiCornerRadius } as const;
  return {
    box: {
      ...frame,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.surfaceSecondaryCard,
    },
    picture: { ...frame, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
    photo: { width: SIZE, height: SIZE },
    drawing: { width: SIZE - 2 * spacing.s, height: SIZE - 2 * spacing.s },
    turned: { transform: [{ rotate: '90deg' }] },
  };
});
