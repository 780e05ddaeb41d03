/*
 * Draws one recipe of a basket as a bordered card that opens and closes. getBasketRecipeInfo
 * flattens a recipe that may be missing into plain strings, which a caller spreads into
 * BasketRecipeCard. The card gives its children to CollapsibleItem and everything else to Head,
 * which lays out the picture, the name with the button, and the yield. Neither component keeps
 * state: the caller passes isOpen and learns through onCollapsedChange that it should change.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import type { BasketRecipe } from '@/cloud/graphql/documents/baskets';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { CollapsibleItem } from '@/ui/shared/collapsible/CollapsibleItem';
import { IconWithText, type IconWithTextProps } from '@/ui/shared/listCard/IconWithText';

/**
 * A missing text arrives as an empty string, so the card needs no null checks. Because the fields
 * are flat strings, a memoized component that receives them one by one compares them by value.
 */
export interface BasketRecipeInfo {
  recipeId: string;
  name: string;
  /**
   * Shown together with yieldType and trimmed: "4" and "servings" become "4 servings", "4" alone
   * stays "4" without a trailing space, and two empty texts give an empty caption.
   */
  yieldNumber: string;
  yieldType: string;
  /** Web address of the photo, in the size that the card shows. */
  coverPhoto: string;
}

/** Returns what the cards show of a recipe in a basket. */
export const getBasketRecipeInfo = (recipe: BasketRecipe['recipe']): BasketRecipeInfo => ({
  recipeId: recipe?.recipe_id ?? '',
  name: recipe?.name ?? '',
  yieldNumber: recipe?.yield_number ?? '',
  yieldType: recipe?.yield_type ?? '',
  coverPhoto: resizedImageUrl({ imageUrl: recipe?.cover_photo }),
});

interface BasketRecipeCardProps extends BasketRecipeInfo {
  /** Icon of the card's button. Only this button calls `onPress`: the picture and the name open the recipe. */
  iconName: IconWithTextProps['iconName'];
  iconText: string;
  /**
   * Defaults to 'text'. While the button is disabled, 'lowEmphasis' replaces this colour.
   */
  iconColor?: ColorName;
  /**
   * Blocks the button just as `disabled` does, but leaves its colours as they are.
   */
  isLoading?: boolean;
  disabled?: boolean;
  onPress: () => void;
  /**
   * Goes to both CollapsibleItem and the chevron in Head, so the two can't disagree.
   */
  isOpen: boolean;
  onCollapsedChange: (isOpen: boolean) => void;
  /** The recipe's ingredients. */
  children: ReactNode;
}

/** A recipe in a basket. Expands to show the ingredients. */
export function BasketRecipeCard({ isOpen, onCollapsedChange, children, ...head }: BasketRecipeCardProps) {
  // The title includes the recipe's name, as in "Détails: Soup", so that a screen reader user can
  // tell the cards of a list apart.
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <CollapsibleItem
        open={isOpen}
        title={`${getAccessibleName('details')}: ${head.name}`}
        section={<Head {...head} isOpen={isOpen} />}
        onCollapsedChange={onCollapsedChange}
      >
        {children}
      </CollapsibleItem>
    </View>
  );
}

/** Upper part of the card. A press beside its controls opens or closes the card. */
const Head = memo(function Head({
  recipeId,
  name,
  yieldNumber,
  yieldType,
  coverPhoto,
  iconName,
  iconText,
  iconColor = 'text',
  isLoading = false,
  disabled = false,
  onPress,
  isOpen,
}: Omit<BasketRecipeCardProps, 'onCollapsedChange' | 'children'>) {
  const navigation = useAppNavigation();
  const styles = useStyles();
  const lines = useLineLimit();
  // Shared by the picture and the name, so that both lead to the same screen and report the same
  // analytics values.
  const openRecipe = () =>
    navigation.navigate(SCREENS.RECIPE_OVERVIEW, {
      recipeId,
      analytics: { screen_content: name, screen_content_id: recipeId },
    });

  return (
    <View style={styles.row}>
      <PressableBox hasControls={true} onPress={openRecipe}>
        <StyledImage source={coverPhoto} style={styles.cover} />
      </PressableBox>
      <View style={styles.middle}>
        <PressableOpacity role="link" onPress={openRecipe}>
          <Typography variant="h6" color="text" numberOfLines={lines(3)}>
            {name}
          </Typography>
        </PressableOpacity>
        <IconWithText
          iconName={iconName}
          iconColor={disabled ? 'lowEmphasis' : iconColor}
          text={iconText}
          subject={name}
          textColor={disabled ? 'lowEmphasis' : 'text'}
          loading={isLoading}
          disabled={disabled || isLoading}
          actionKey={iconText}
          onPress={onPress}
        />
      </View>
      <View style={styles.end}>
        <DeprecatedIcon name={isOpen ? 'chevronDown' : 'chevronUp'} size={24} color="text" />
        <Typography variant="caption" color="lowEmphasis" textAlign="right">
          {`${yieldNumber} ${yieldType}`.trim()}
        </Typography>
      </View>
    </View>
  );
});

/**
 * Side of the square picture. It is also the least height of the two columns beside it, which
 * gives space-between enough room to align their first and last items with the picture's top and
 * bottom edges.
 */
const COVER_SIZE = 80;

/**
 * The pointerEvents values decide who receives a press. With 'box-none', the gaps of `row` and
 * `middle` let it through to what lies behind, while their children still take it. With 'none',
 * the whole `end` column lets it through, including the chevron. Without them these views could
 * swallow presses that are meant to open or close the card. `overflow: 'hidden'` clips the content
 * to the card's rounded corners.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    marginBottom: spacing.s,
    borderRadius: 16,
    overflow: 'hidden',
    ...border(1, 'solid', colors.borderPrimary),
  },
  row: { flexDirection: 'row', gap: spacing.s, padding: spacing.s, pointerEvents: 'box-none' },
  cover: { width: COVER_SIZE, height: COVER_SIZE, borderRadius: 16 },
  middle: {
    flex: 1,
    minHeight: COVER_SIZE,
    justifyContent: 'space-between',
    alignItems: 'flex-start',
    pointerEvents: 'box-none',
  },
  end: {
    maxWidth: '30%',
    minHeight: COVER_SIZE,
    justifyContent: 'space-between',
    alignItems: 'flex-end',
    pointerEvents: 'none',
  },
}));
