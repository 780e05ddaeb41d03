import { memo, useState } from 'react';
import { View } from 'react-native';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Size {
  width: number;
  height: number;
}

interface Props extends Size {
  images: readonly { uri: string }[];
  /** Index of the last fully visible picture. */
  currentImageIndex: number;
  /** Opacity of the picture after the last fully visible one, from 0 to 1. */
  currentImageOpacity: number;
  resizeMode?: StyledImageProps['resizeMode'];
}

/** Pictures of a food at different levels of doneness. They cross-fade as a slider moves. */
export const DonenessAnimatedImages = memo(function DonenessAnimatedImages({
  images,
  currentImageIndex,
  currentImageOpacity,
  resizeMode,
  ...size
}: Props) {
  const { spacing } = useTheme();
  const styles = useStyles();
  // Addresses of pictures that have loaded or failed. Browsers don't report when loading begins.
  const [loaded, setLoaded] = useState<readonly string[]>([]);
  const handleLoadEnd = useStableCallback((uri: string) =>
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
          // biome-ignore lint/suspicious/noArrayIndexKey: layers keep their order, and several can have the same picture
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

/** Memoised: while the slider moves, only the fading picture renders again. */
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
