import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { View } from 'react-native';
import {
  type DeprecatedIllustrationName,
  illustrationImages,
} from '@/assets/illustrations/illustrationImages';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';

const dimensions = {
  small: { width: 120, height: 120 },
  medium: { width: 240, height: 120 },
  large: { width: 240, height: 240 },
  xLarge: { width: 375, height: 221 },
  xXLarge: { width: 375, height: 375 },
} as const;

type DeprecatedIllustrationSize = keyof typeof dimensions;

export interface DeprecatedIllustrationProps {
  name?: DeprecatedIllustrationName;
  /** Picture to show instead of `name`. */
  image?: ImageSource | string | number;
  size?: DeprecatedIllustrationSize;
  /** Whether the picture has the same size on all screens. By default, it is scaled with the screen. */
  fixedSize?: boolean;
}

export const getDimension = (size?: string): { width: number; height: number } =>
  size && Object.hasOwn(dimensions, size) ? dimensions[size as DeprecatedIllustrationSize] : dimensions.large;

/** Returns the picture with this name. Undefined for unknown names, which may come from data. */
const pictureOf = (name?: DeprecatedIllustrationName) =>
  name && Object.hasOwn(illustrationImages, name) ? illustrationImages[name] : undefined;

/** A picture for the older screens. New views use `Illustration`. */
export const DeprecatedIllustration = memo(function DeprecatedIllustration({
  name,
  image,
  size,
  fixedSize = false,
}: DeprecatedIllustrationProps) {
  const styles = useStyles({ size, fixedSize });
  const source = image || pictureOf(name);
  if (!source) return null;
  return (
    <View style={styles.root}>
      <ThemeImage source={source} resizeMode="contain" style={styles.image} />
    </View>
  );
});

interface Look {
  size?: DeprecatedIllustrationSize;
  fixedSize: boolean;
}

const useStyles = makeStyles(({ dimensions: { scaledWidth, scaledHeight } }, { size, fixedSize }: Look) => {
  const { width, height } = getDimension(size);
  return {
    root: { alignItems: 'center', justifyContent: 'center' },
    image: fixedSize ? { width, height } : { width: scaledWidth(width), height: scaledHeight(height) },
  };
});
