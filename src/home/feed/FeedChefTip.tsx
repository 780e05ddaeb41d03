/*
 * Draws the feed's chef tip as a text box with an optional round picture that overlaps its upper
 * edge. FeedChefTip unpacks the data from the cloud and supplies the fixed header, while ChefTip
 * does the layout and knows nothing of the feed's types.
 */
import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { View } from 'react-native';
import type { ChefTip as Tip } from '@/cloud/graphql/documents/homeFeedTypes';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Image } from './Image';

interface FeedChefTipProps {
  tip?: Tip | null;
}

export const FeedChefTip = memo(function FeedChefTip({ tip }: FeedChefTipProps) {
  // Covers a missing component value as well as a tip without text, so that no box with only a
  // header appears.
  if (!tip?.tip) return null;
  return <ChefTip header="Chef Tip of the Day" body={tip.tip} imageSource={tip.imageSource} />;
});

interface ChefTipProps {
  header: string;
  body: string;
  imageSource?: ImageSource;
}

/** A box of text with a round picture on its upper edge. */
export const ChefTip = memo(function ChefTip({ header, body, imageSource }: ChefTipProps) {
  const styles = useStyles();
  // The top area is rendered even without a picture, so the box then still starts 64 below the
  // upper edge of the column.
  return (
    <View style={styles.column}>
      <View style={styles.top}>
        {imageSource && (
          <View style={styles.frame}>
            <Image source={imageSource} style={styles.image} />
          </View>
        )}
      </View>
      <View style={styles.box}>
        <Typography role="heading" aria-level={2} variant="h6" color="text" textAlign="center">
          {header.toUpperCase()}
        </Typography>
        <Typography variant="caption" color="text" textAlign="center">
          {body}
        </Typography>
      </View>
    </View>
  );
});

/**
 * The frame adds spacing.sm of padding on each side of the picture, so its radius is 40 +
 * spacing.sm, half of its full width. Both shapes stay circles if this size changes.
 */
const PICTURE_SIZE = 80;

/**
 * The frame is 80 + 2 * spacing.sm high but its parent only 64, so it hangs 16 + 2 * spacing.sm
 * into the box. The zIndex keeps it in front of the box, which is drawn later, and the box's
 * paddingTop of 69 keeps the header clear of it. Change these values together.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  column: { alignItems: 'center', paddingHorizontal: spacing.sm },
  // Less high than the picture's frame, so that the picture overlaps the box below.
  top: { height: 64, zIndex: 1 },
  frame: {
    padding: spacing.sm,
    borderRadius: PICTURE_SIZE / 2 + spacing.sm,
    backgroundColor: colors.text,
  },
  image: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: PICTURE_SIZE / 2 },
  box: {
    alignSelf: 'stretch',
    gap: spacing.sm,
    paddingTop: 69,
    paddingHorizontal: 26,
    paddingBottom: 43,
    borderRadius: 16,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));
