import type { ImageLoadEventData, ImageSource } from 'expo-image';
import { memo, useState } from 'react';
import { Animated, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { timing } from '@/ui/design/controls/motion';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { dimmed } from '@/ui/design/theme/ThemeImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useThemeType } from '@/ui/design/theme/themeType';

/** One of the app's pictures, or the address of a remote one. */
export type PictureSource = ImageSource | string | number;

export interface AnimatedImageProps extends Omit<StyledImageProps, 'source' | 'style' | 'loading'> {
  source: PictureSource | undefined;
  style?: StyleProp<ViewStyle>;
  /** Style of the view around the picture and its loading indicator. */
  containerStyle?: StyleProp<ViewStyle>;
  shouldShowAnimation?: boolean;
  /** Duration of the fade-in, in ms. */
  animationDuration?: number;
  /**
   * Whether the caller is still loading the source. The loading indicator then stays visible, and errors are ignored.
   */
  loading?: boolean;
  loaderSize?: 'small' | 'large';
  /** Picture that replaces the loading indicator. */
  loadingSource?: PictureSource;
  /** Picture that is shown if `source` can't be loaded. */
  errorSource?: PictureSource;
  /** Dims the picture in the light theme. */
  hasBrightness?: boolean;
}

const addressOf = (source?: PictureSource) => (typeof source === 'object' ? source.uri : source);
const isRemote = (address?: string | number) => typeof address === 'string' && /^https?:/i.test(address);

/** A picture that fades in once it has loaded. */
export const AnimatedImage = memo(function AnimatedImage({
  source,
  style,
  containerStyle,
  shouldShowAnimation = true,
  animationDuration = 300,
  loading = false,
  loaderSize = 'small',
  loadingSource,
  errorSource = imageAssets.empty.thumbnailMissing,
  hasBrightness = false,
  onLoad,
  ...rest
}: AnimatedImageProps) {
  const { colors } = useTheme();
  const { isLight } = useThemeType();
  const [opacity] = useState(() => new Animated.Value(0));
  const [isLoaded, setLoaded] = useState(false);
  const [hasFailed, setFailed] = useState(false);

  const address = addressOf(source);
  const [lastAddress, setLastAddress] = useState(address);
  if (address !== lastAddress) {
    setLastAddress(address);
    setFailed(false);
    // Only wait for remote pictures, because the app's own pictures need no loading.
    if (isRemote(address) && isRemote(lastAddress)) setLoaded(false);
  }

  const show = (event: ImageLoadEventData) => {
    setLoaded(true);
    if (shouldShowAnimation) {
      timing(opacity, {
        toValue: 1,
        duration: animationDuration,
        useNativeDriver: Platform.OS !== 'web',
      }).start();
    }
    onLoad?.(event);
  };

  return (
    <View style={containerStyle}>
      <Animated.View
        style={[
          styles.frame,
          style,
          hasBrightness && isLight && dimmed,
          { opacity: shouldShowAnimation ? opacity : 1 },
        ]}
      >
        <StyledImage
          {...rest}
          source={hasFailed ? errorSource : source}
          style={styles.picture}
          onLoad={show}
          onError={() => {
            if (!loading) setFailed(true);
          }}
        />
      </Animated.View>
      {(!isLoaded || loading) && (
        <View style={styles.loader}>
          {loadingSource ? (
            <View style={[styles.frame, style]}>
              <StyledImage {...rest} source={loadingSource} style={styles.picture} />
            </View>
          ) : (
            <Spinner size={loaderSize} color={colors.surfaceNeutral} />
          )}
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
  loader: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
