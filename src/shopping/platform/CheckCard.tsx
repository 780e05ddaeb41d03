/*
 * Draws a shop as a radio button with a check mark, a picture and its name. It keeps no state: the
 * parent passes `isChecked` and changes its choice in `onPress`, so it is the parent that keeps a
 * single shop checked.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getShopPictures } from '@/shopping/shops';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { Tag } from '@/ui/design/controls/Tag';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  /** Name of the shop. */
  platform: string;
  isChecked: boolean;
  onPress: () => void;
}

/** A shop that the user can choose. */
export const CheckCard = memo(function CheckCard({ platform, isChecked, onPress }: Props) {
  // The styles need the state because it selects the color of the circle's border.
  const styles = useStyles({ isChecked });
  // Without pictures for this name, the card leaves out the picture and the "New" tag, but still
  // shows the name and can be chosen.
  const shop = getShopPictures(platform);
  return (
    <PressableOpacity role="radio" aria-checked={isChecked} onPress={onPress} style={styles.card}>
      <View style={styles.mark}>{isChecked && <Icon name="checkMark" color="surfaceAccent" />}</View>
      {shop && <StyledImage source={shop.picture} width={32} height={32} resizeMode="contain" />}
      <Typography variant="title3" style={styles.name}>
        {platform}
      </Typography>
      {shop?.isNew && <Tag title="New" color="primary" contentColor="textTertiary" />}
    </PressableOpacity>
  );
});

/**
 * Side of the square around the check mark. Half of it, 24, as the radius makes it a circle. The
 * circle is drawn for unchecked shops too, so the name doesn't move when the choice changes.
 */
const MARK_SIZE = 48;

const useStyles = makeStyles(({ colors, spacing }, { isChecked }: { isChecked: boolean }) => ({
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.s,
    padding: spacing.sm,
    borderRadius: 16,
    backgroundColor: colors.surfacePrimaryCard,
  },
  mark: {
    width: MARK_SIZE,
    height: MARK_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: MARK_SIZE / 2,
    ...border(1, 'solid', colors[isChecked ? 'borderAccent' : 'surfaceSecondary']),
  },
  name: { flexShrink: 1 },
}));
