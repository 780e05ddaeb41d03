/*
 * Draws selectable cards, each with an icon above a title, and a grid that wraps them into centred
 * rows. Both parts derive their size from `useCardWidth`, so cards and grid grow together with the
 * text scale. For assistive technology the grid is a radio group and each card a radio button; the
 * selection itself is held by the caller, through `isSelected` and `onPress`.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  title: string;
  icon: AnyIconName;
  isSelected?: boolean;
  onPress: () => void;
}

/**
 * Width at a text scale of 1. The rendered width is this value times the scale.
 */
export const CARD_WIDTH = 64;
const COLUMNS = 3;

/** A card that offers an option with an icon and a title, for use in a `CardGrid`. */
export function CookingMethodIconCard({ title, icon, isSelected = false, onPress }: Props) {
  const styles = useStyles({ width: useCardWidth() });
  const lines = useLineLimit();
  const color = isSelected ? 'textAccent' : 'textPrimary';
  return (
    <PressableOpacity role="radio" aria-checked={isSelected} onPress={onPress} style={styles.card}>
      <View>
        <Avatar variant="outlined" rounded={false} icon={icon} color={color} />
      </View>
      <Typography
        variant="caption"
        color={color}
        textAlign="center"
        numberOfLines={lines(2)}
        style={styles.title}
      >
        {title}
      </Typography>
    </PressableOpacity>
  );
}

/** Cards in rows of at most three. */
export function CardGrid({ label, children }: { label: string; children: ReactNode }) {
  const styles = useStyles({ width: useCardWidth() });
  return (
    <View role="radiogroup" aria-label={label} style={styles.grid}>
      {children}
    </View>
  );
}

const useCardWidth = () => CARD_WIDTH * useTextScale();

/**
 * `maxWidth` fits exactly three cards and the two gaps between them, so a fourth card wraps. At a
 * scale of 1.5 a card is 96 wide and the grid at most 288 plus two gaps.
 */
const useStyles = makeStyles(({ spacing }, { width }: { width: number }) => ({
  card: { width, alignItems: 'center', gap: spacing.xs },
  title: { width: '100%', textTransform: 'capitalize' },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignSelf: 'center',
    gap: spacing.m,
    maxWidth: COLUMNS * width + (COLUMNS - 1) * spacing.m,
  },
}));
