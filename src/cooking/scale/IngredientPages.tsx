/*
 * Lets the user move through the ingredients by swiping or by pressing a dot. Both ways call the
 * same function of the scale and take the current page from it, so this component has no state
 * that could disagree with the scale. Without a connection neither way works.
 */
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { SwipePages } from '@/ui/shared/lists/SwipePages';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { FillScale } from './FillScale';
import type { useCookerScale } from './useCookerScale';

interface Props {
  ingredients: NonNullable<DialogProps['ScaleDrawer']['ingredients']>;
  scale: Pick<ReturnType<typeof useCookerScale>, 'isConnected' | 'page' | 'turnTo' | 'getReading'>;
}

/**
 * The gap between the dots is derived from this size as well, so a change here also affects the
 * touch areas.
 */
const DOT_SIZE = 8;
/**
 * The dots are 16 apart, so 8 on each side makes neighbouring touch areas meet without
 * overlapping. A larger value would let one dot take presses meant for the next.
 */
const DOT_SLOP = { top: 16, bottom: 16, left: 8, right: 8 };

/** Pages with a bowl for each ingredient. */
export function IngredientPages({ ingredients, scale }: Props) {
  // The reading of a page holds its weight and target, which are spread into the props of that
  // page's bowl.
  const { isConnected, page, turnTo, getReading } = scale;
  const styles = useStyles();
  return (
    <View style={styles.root}>
      <SwipePages
        pageKeys={ingredients.map(({ ingredientId }) => ingredientId)}
        index={page}
        onIndexChange={turnTo}
        canSwipe={isConnected}
        renderPage={(index) => <FillScale connected={isConnected} {...getReading(index)} />}
      />
      <View role="radiogroup" style={styles.dots}>
        {ingredients.map(({ ingredientId, name }, index) => (
          <PressableOpacity
            key={ingredientId}
            role="radio"
            aria-checked={index === page}
            aria-label={name}
            disabled={!isConnected}
            hitSlop={DOT_SLOP}
            onPress={() => index !== page && turnTo(index)}
            style={[styles.dot, index === page && styles.current]}
          />
        ))}
      </View>
      <Typography variant="caption" color="text" textAlign="center">
        {`${page + 1}/${ingredients.length}`}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  root: { alignSelf: 'stretch', gap: spacing.s },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 2 * DOT_SIZE, paddingTop: 2 },
  dot: {
    width: DOT_SIZE,
    height: DOT_SIZE,
    borderRadius: DOT_SIZE / 2,
    backgroundColor: colors.lowEmphasis,
  },
  current: { backgroundColor: colors.primary },
}));
