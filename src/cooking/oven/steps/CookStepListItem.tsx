/*
 * Draws a step as a card whose look follows from its type: the styles derive opacity,
 * strike-through and background from it, and the markup picks the colour of the time. A step
 * without a time shows its title alone.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { ListCard } from '@/ui/design/controls/listCard/ListCard';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { CookStep } from './cookSteps';

/** One step of an oven's cook. Past steps are struck through, and the current step is highlighted. */
export const CookStepListItem = memo(function CookStepListItem({ title, description, type, time }: CookStep) {
  const styles = useStyles({ type });
  return (
    <View aria-current={type === 'current' ? 'step' : undefined} style={styles.step}>
      <ListCard
        customTitleComponent={
          <Typography style={styles.title}>
            {title}
            {time ? (
              <Typography color={type === 'current' ? 'textDestructiveSecondary' : 'textAccent'}>
                {` ${time}`}
              </Typography>
            ) : null}
          </Typography>
        }
        subtitle={description}
        containerStyle={styles.card}
      />
    </View>
  );
});

/**
 * Takes only the type, as nothing else affects the styles. A future step matches neither
 * condition, so it keeps full opacity, plain text and a transparent card.
 */
const useStyles = makeStyles(({ colors }, { type }: Pick<CookStep, 'type'>) => ({
  step: { opacity: type === 'past' ? 0.5 : 1 },
  title: { textDecorationLine: type === 'past' ? 'line-through' : 'none' },
  card: {
    minHeight: 82,
    borderWidth: 0,
    backgroundColor: type === 'current' ? colors.surfaceTertiaryCard : 'transparent',
  },
}));
