import type { ImageSource } from 'expo-image';
import { memo, Suspense } from 'react';
import { View } from 'react-native';
import { Animation, type AnimationName } from '@/ui/design/controls/animation/Animation';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { Illustration, type IllustrationName } from '@/ui/design/controls/Illustration';
import { lazyView } from '@/ui/design/controls/lazyView';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

const iconSizes = { small: 20, medium: 40, large: 80, xLarge: 120 } as const;

export interface DrawerHeaderProps {
  title?: string;
  subtitle?: string;
  /**
   * Picture above the title: an image source, or the name of an icon, illustration or animation. `heroType` tells which
   * of them it is.
   */
  heroIcon?: IconName | IllustrationName | AnimationName | (string & {}) | ImageSource | number;
  heroType?: 'icon' | 'illustration' | 'animation' | 'image';
  /** Size of the icon, animation or image. Illustrations ignore it. */
  iconSize?: keyof typeof iconSizes;
  heroIconColor?: ColorName;
  titleColor?: ColorName;
  /** Crops an animation or image to a circle. */
  roundedImage?: boolean;
  /** Address of a video below the picture. */
  heroVideo?: string;
}

const VIDEO_HEIGHT = 200;

/** Loaded separately, because it needs the video library. */
const VideoHero = lazyView(() => import('@/ui/design/controls/VideoHero'));

export const DrawerHeader = memo(function DrawerHeader({
  title,
  subtitle,
  heroIcon,
  heroType = 'icon',
  iconSize = 'xLarge',
  heroIconColor = 'surfaceSecondary',
  titleColor = 'textPrimary',
  roundedImage = false,
  heroVideo,
}: DrawerHeaderProps) {
  const size = iconSizes[iconSize];
  const styles = useStyles({ size, roundedImage });

  const renderHero = () => {
    switch (heroType) {
      case 'icon':
        return <Icon name={heroIcon as IconName} size={size} color={heroIconColor} />;
      case 'illustration':
        return <Illustration name={heroIcon as IllustrationName} size="small" />;
      case 'animation':
        return (
          <View style={styles.box}>
            <Animation name={heroIcon as AnimationName} loop={false} />
          </View>
        );
      case 'image':
        return <StyledImage source={heroIcon} resizeMode="contain" style={styles.box} />;
      default:
        heroType satisfies never;
    }
  };

  return (
    <View style={styles.root}>
      {heroIcon ? renderHero() : null}
      {heroVideo ? (
        <Suspense fallback={<View style={styles.video} />}>
          <VideoHero videoSource={heroVideo} />
        </Suspense>
      ) : null}
      <View style={styles.texts}>
        <Typography role="heading" variant="title1" color={titleColor} textAlign="center">
          {title}
        </Typography>
        {subtitle ? (
          <Typography variant="subheadline" color="textPrimary" textAlign="center">
            {subtitle}
          </Typography>
        ) : null}
      </View>
    </View>
  );
});

const useStyles = makeStyles(
  ({ spacing }, { size, roundedImage }: { size: number; roundedImage: boolean }) => ({
    root: { alignItems: 'center', gap: spacing.sm, marginBottom: spacing.ml },
    box: { width: size, height: size, borderRadius: roundedImage ? size / 2 : 0, overflow: 'hidden' },
    video: { height: VIDEO_HEIGHT },
    texts: { alignItems: 'center', gap: spacing.s },
  }),
);
