import { memo } from 'react';
import { View } from 'react-native';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useThemeType } from '@/ui/design/theme/themeType';

/** Dims a view with pictures that were made for a dark background. They would be too bright on a light one. */
export const dimmed = { filter: 'brightness(0.8)' } as const;

/** A picture that is dimmed in the light theme. */
export const ThemeImage = memo(function ThemeImage(props: StyledImageProps) {
  const { isLight } = useThemeType();
  return (
    <View style={isLight && dimmed}>
      <StyledImage {...props} />
    </View>
  );
});
