/*
 * Shows a picture next to a column of tool names that act as radio buttons. The index of the
 * selected name is the only state: a press sets it, and both the picture and the highlighted chip
 * follow from it.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import type { Recipe } from '@/state/recipe/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';

interface Props {
  tools?: Recipe['tools'];
}

/**
 * The touch margin is worked out from this height and split between top and bottom, so a margin of
 * 20 would add 10 on either side. Both uses must keep the same number.
 */
const CHIP_HEIGHT = 24;

/** Shows the tools that a recipe needs besides the appliance: the names of all, and a picture of the selected one. */
export const KitchenTools = memo(function KitchenTools({ tools = [] }: Props) {
  // Starts with the first tool, so a photo can show before anybody presses.
  const [selected, setSelected] = useState(0);
  const styles = useStyles();
  // The optional access covers an empty list, an index past the end and a tool without a photo.
  // All of them lead to the cropped placeholder.
  const photo = tools[selected]?.photo;
  return (
    <View style={styles.row}>
      <StyledImage
        source={{ uri: resizedImageUrl({ imageUrl: photo }) }}
        // Show a photo without cropping it. The placeholder may be cropped.
        resizeMode={photo ? 'contain' : 'cover'}
        style={styles.picture}
      />
      <View role="radiogroup" aria-label="Additional tools" style={styles.names}>
        {tools.map(({ tool_id, name }, index) => {
          // Compares positions rather than ids, because tool_id can be missing, as the fallback of
          // the key shows.
          const isSelected = index === selected;
          return (
            <PressableOpacity
              key={tool_id ?? index}
              role="radio"
              aria-checked={isSelected}
              onPress={() => setSelected(index)}
              hitSlop={{ top: getHitSlop(CHIP_HEIGHT) / 2, bottom: getHitSlop(CHIP_HEIGHT) / 2 }}
              style={[styles.chip, isSelected && styles.selected]}
            >
              <Typography variant="caption" color={isSelected ? 'bgContent' : 'text'}>
                {name}
              </Typography>
            </PressableOpacity>
          );
        })}
      </View>
    </View>
  );
});

/**
 * The chip has a minimum height, not a fixed one, so a name that wraps or is enlarged can make it
 * taller.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  row: { flexDirection: 'row', gap: spacing.sm, paddingHorizontal: spacing.sm },
  picture: { width: 124, height: 80, borderRadius: 16, backgroundColor: colors.bgContent },
  names: { flex: 1, alignItems: 'flex-start', gap: spacing.s },
  chip: { minHeight: CHIP_HEIGHT, justifyContent: 'center', paddingHorizontal: spacing.s, borderRadius: 16 },
  selected: { backgroundColor: colors.neutral },
}));
