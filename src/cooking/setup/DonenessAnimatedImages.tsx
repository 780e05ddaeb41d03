import { memo, useState } from 'react';
import { View } from 'react-native';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useStable } from '@/ui/shared/useStable';

interface Size {
  width: number;
  height: number;
}

interface Props extends Size {
  images: readonly { uri: string }[];
  /** The last picture that is shown whole. */
  currentImageIndex: number;
  /** How much of the next one lies over it, from 0 to 1. */
  currentImageOpacity: number;
  resizeMode?: StyledImageProps['resizeMode'];
}

/** Pictures of one food in several states, which fade into each other as a slider moves. */
export const DonenessAnimatedImages = memo(function DonenessAnimatedImages({
  images,
  currentImageIndex,
  currentImageOpacity,
  resizeMode,
  ...size
}: Props) {
  const { spacing } = useTheme();
  const styles = useStyles();
  // Browsers don't say when a picture begins to load. One that fails has ended too.
  const [loaded, setLoaded] = useState<readonly string[]>([]);
  const handleLoadEnd = useStable((uri: string) =>
    setLoaded((current) => (current.includes(uri) ? current : [...current, uri])),
  );

  const getOpacity = (index: number): number => {
    if (index <= currentImageIndex) return 1;
    return index === currentImageIndex + 1 ? currentImageOpacity : 0;
  };
  return (
    <View aria-hidden={true} style={size}>
      {images.map(({ uri }, index) => (
        <Layer
          // biome-ignore lint/suspicious/noArrayIndexKey: layers never move, and several may share a picture
          key={index}
          {...size}
          uri={uri}
          opacity={getOpacity(index)}
          resizeMode={resizeMode}
          onLoadEnd={handleLoadEnd}
        />
      ))}
      {images.some(({ uri }) => uri && !loaded.includes(uri)) && (
        <View style={styles.cover}>
          <Animation name="loading" style={{ width: spacing.xl, height: spacing.xl }} />
        </View>
      )}
    </View>
  );
});

interface LayerProps extends Size, Pick<StyledImageProps, 'resizeMode'> {
  uri: string;
  opacity: number;
  onLoadEnd: (uri: string) => void;
}

/** Of all the layers only the one that fades is drawn anew while the slider moves. */
const Layer = memo(function Layer({ uri, opacity, onLoadEnd, ...rest }: LayerProps) {
  return (
    <View style={{ position: 'absolute', opacity }}>
      <StyledImage source={uri} onLoadEnd={() => onLoadEnd(uri)} {...rest} />
    </View>
  );
});

const useStyles = makeStyles(({ colors }) => ({
  cover: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfacePrimaryBackground,
  },
}));
