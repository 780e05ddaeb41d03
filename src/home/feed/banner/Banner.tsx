/*
 * Draws a banner in one of two layouts, chosen by its variant. The large one is a card with the
 * picture above centred texts, the small one puts its texts over a picture that fills the
 * background. Both get the same content and share the button, whose text and action the caller
 * prepares.
 */
import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { BannerVariant } from '@/cloud/graphql/enums';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Image } from '../Image';
import type { BannerButton } from './useBannerAction';

interface Content {
  header: string;
  body: string;
  imageSource: ImageSource;
  /**
   * Without it, the layouts leave out the button along with its margin.
   */
  button?: BannerButton;
}

interface BannerProps extends Content {
  variant: BannerVariant;
}

/**
 * A variant other than these two draws nothing, so a value that the app doesn't know can't end up
 * in the wrong layout.
 */
export const Banner = memo(function Banner({ variant, ...content }: BannerProps) {
  if (variant === BannerVariant.Small) return <BannerSmall {...content} />;
  return variant === BannerVariant.Large ? <BannerLarge {...content} /> : null;
});

/** Banner with margins at its sides if it is large. A small one reaches from edge to edge. */
export function WrappedBanner(props: BannerProps) {
  // Only the inset is needed here. For a small banner the style is false, which React Native
  // ignores.
  const { inset } = useStyles();
  return (
    <View style={props.variant === BannerVariant.Large && inset}>
      <Banner {...props} />
    </View>
  );
}

/**
 * The button fills its container, so the views around it decide its width: the whole card in a
 * large banner, less in a small one.
 */
const ActionButton = ({ text, onPress }: BannerButton) => (
  <DeprecatedButton variant="outlined" size="small" onPress={onPress} customStyles={fullWidth}>
    {text}
  </DeprecatedButton>
);

/**
 * Nothing here limits the number of lines, so the card grows with its body text. The picture is
 * fitted into a fixed height without cropping.
 */
const BannerLarge = memo(function BannerLarge({ header, body, imageSource, button }: Content) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <Image source={imageSource} resizeMode="contain" style={styles.picture} />
      <Typography role="heading" aria-level={2} variant="h3" color="text" textAlign="center">
        {header}
      </Typography>
      <Typography variant="body2" color="text" textAlign="center" style={styles.body}>
        {body}
      </Typography>
      {button && (
        <View style={styles.largeButton}>
          <ActionButton {...button} />
        </View>
      )}
    </View>
  );
});

/**
 * The picture is positioned absolutely and takes no space, so the texts and the padding of the
 * shade set the banner's height. It comes first so that the shade and the texts are drawn over it.
 * Unlike in the large layout, the body has a line limit.
 */
const BannerSmall = memo(function BannerSmall({ header, body, imageSource, button }: Content) {
  const styles = useStyles();
  const lines = useLineLimit();
  return (
    <View>
      <Image source={imageSource} style={StyleSheet.absoluteFill} />
      <View style={styles.shade}>
        <Typography role="heading" aria-level={2} variant="h5" color="text">
          {header}
        </Typography>
        <Typography variant="body2" color="text" numberOfLines={lines(2)}>
          {body}
        </Typography>
        {button && (
          <View style={styles.smallButton}>
            <ActionButton {...button} />
          </View>
        )}
      </View>
    </View>
  );
});

/**
 * Kept outside the component, so that the button gets the same object in each render.
 */
const fullWidth = { container: { width: '100%' } } as const;
/** Space to the right of a small banner's button. */
const FREE_WIDTH = 128;

/**
 * The shade already pads its content by spacing.m, so the small button's margin is reduced by that
 * amount. If spacing.m were 24, the margin would be 104, and both together keep the 128 of
 * FREE_WIDTH free. The two alpha digits appended to dropShadow need a six-digit hex colour.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  inset: { paddingHorizontal: spacing.sm },
  card: {
    padding: spacing.m,
    borderRadius: 16,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  picture: { height: 234, marginBottom: spacing.ml },
  body: { marginTop: 12 },
  largeButton: { marginTop: 40 },
  shade: {
    paddingTop: 80,
    paddingHorizontal: spacing.m,
    paddingBottom: spacing.m,
    backgroundImage: `linear-gradient(to bottom, ${colors.dropShadow}66, ${colors.dropShadow}ED)`,
  },
  smallButton: { marginTop: spacing.sm, marginRight: FREE_WIDTH - spacing.m },
}));
