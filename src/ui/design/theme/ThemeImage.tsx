import { memo } from 'react';
import { View } from 'react-native';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useThemeType } from '@/ui/design/theme/themeType';

/** Laid around pictures that are drawn for a dark background, so that they don't glare on the light one. */
export const dimmed = { filter: 'brightness(0.8)' } as const;

/** A picture that is dimmed while the light theme is chosen. */
export const ThemeImage = memo(function ThemeImage(props: StyledImageProps) {
  const { isLight } = useThemeType();
  return (
    <View style={isLight && dimmed}>
      <StyledImage {...props} />
    </View>
  );
});
