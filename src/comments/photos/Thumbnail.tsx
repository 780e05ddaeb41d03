/*
 * Draws one square photo of a row, with an optional caption over the last one and an optional
 * button to remove it. The parent works out `max` and `more` for the whole row, and each thumbnail
 * decides from its own `index` whether it carries the caption. Taps are handed back to the parent
 * with that index, so no state is kept here.
 */
import { View } from 'react-native';
import { AnimatedImage } from '@/ui/design/controls/AnimatedImage';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { Photo } from './types';

interface Props<Entry> {
  photo: Entry;
  /**
   * Counted from 0. The label for screen readers adds 1.
   */
  index: number;
  /** Number of thumbnails in the row. */
  max: number;
  /** Number of photos that the last thumbnail stands for, including its own. 0 if every photo has a thumbnail. */
  more: number;
  /** Text after the number `more`. */
  moreText: string;
  /** Side length of the thumbnail, in points. */
  imageSize: number;
  /**
   * Without it the thumbnail has the role of an image instead of a button.
   */
  onPress?: (index: number) => void;
  /**
   * The remove button appears if this is set. It gets the photo as well as the index, so the
   * parent can find the entry by either.
   */
  onRemove?: (photo: Entry, index: number) => void;
}

const REMOVE_SIZE = 16;
/**
 * Extends the touch area on each side of the icon: 16 + 2 * 6 gives 28 points.
 */
const REMOVE_MARGIN = 6;

export function Thumbnail<Entry extends Photo>(props: Props<Entry>) {
  const { photo, index, max, more, moreText, imageSize, onPress, onRemove } = props;
  const { urlSource, localUrlSource, loading = false } = photo;
  const styles = useStyles({ imageSize, loading });
  const name = `Photo ${index + 1}`;
  // With 10 photos and `max` 4, `ThumbnailList` passes `more` as 7. The thumbnail at index 3 then
  // reads "7 more": three photos are seen plainly, and the caption counts the other seven, its own
  // included.
  const isLast = more > 0 && index === max - 1;
  const caption = `${more} ${moreText}`;
  return (
    <View style={styles.frame}>
      <PressableBox
        onPress={onPress && (() => onPress(index))}
        accessibilityLabel={isLast ? `${caption}: ${name}` : name}
        role={onPress ? 'button' : 'img'}
        style={styles.photo}
      >
        <AnimatedImage
          source={urlSource}
          loading={loading}
          loadingSource={localUrlSource}
          shouldShowAnimation={!localUrlSource}
          style={styles.picture}
        />
        {isLast && (
          <View style={styles.more}>
            <Typography variant="caption" color="text" themeOverride="dark" textAlign="center">
              {caption}
            </Typography>
          </View>
        )}
      </PressableBox>
      {onRemove && (
        <PressableOpacity
          actionKey="remove"
          onPress={() => onRemove(photo, index)}
          accessibilityLabel={`Remove ${name.toLowerCase()}`}
          hitSlop={REMOVE_MARGIN}
          style={styles.remove}
        >
          <DeprecatedIcon name="closeCircle" size={REMOVE_SIZE} color="text" />
        </PressableOpacity>
      )}
    </View>
  );
}

interface StyleProps {
  imageSize: number;
  loading: boolean;
}

/**
 * `frame` has a fixed size and doesn't clip, while `photo` clips its content to the round corners.
 * The remove button lies in `frame`, outside `photo`, so it isn't faded along with a photo that is
 * loading.
 */
const useStyles = makeStyles(({ colors, spacing }, { imageSize, loading }: StyleProps) => ({
  frame: { width: imageSize, height: imageSize, marginRight: spacing.s },
  photo: {
    flex: 1,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: colors.bgContent,
    opacity: loading ? 0.4 : 1,
  },
  picture: { width: imageSize, height: imageSize },
  more: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.4)',
  },
  remove: {
    position: 'absolute',
    top: spacing.xs,
    right: spacing.xs,
    // The button needs a background, because it lies over photos of any colour.
    borderRadius: REMOVE_SIZE / 2,
    backgroundColor: colors.bgContent,
  },
}));
