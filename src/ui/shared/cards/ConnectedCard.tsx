/*
 * Draws a row with two texts on the left and an animation on the right. The texts take the width
 * that the square of the animation leaves free. The component keeps no state and handles no press,
 * so the parent decides when the card appears and goes.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Animation, type AnimationName } from '@/ui/design/controls/animation/Animation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardFrame } from './cardFrame';

interface ConnectedCardProps {
  title: string;
  subtitle: string;
  /** Animation beside the texts. Plays once. */
  animation: AnimationName;
}

/** Confirms that a nearby appliance or probe is now linked. */
export const ConnectedCard = memo(function ConnectedCard({ title, subtitle, animation }: ConnectedCardProps) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <Typography variant="title3" color="textAccent">
          {title}
        </Typography>
        <Typography variant="caption1" color="textSecondary">
          {subtitle}
        </Typography>
      </View>
      <Animation name={animation} loop={false} duration={1000} style={styles.animation} />
    </View>
  );
});

/**
 * The height is a minimum, so larger texts can stretch the card. The gap between texts and
 * animation comes from the shared frame.
 */
const useStyles = makeStyles((theme) => ({
  card: {
    ...getCardFrame(theme, 'surfaceSecondaryCard'),
    width: '100%',
    minHeight: 118,
    flexDirection: 'row',
    alignItems: 'center',
  },
  texts: { flex: 1, gap: theme.spacing.xs },
  animation: { width: theme.spacing.massive, height: theme.spacing.massive },
}));
