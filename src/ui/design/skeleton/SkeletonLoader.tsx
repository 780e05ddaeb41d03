import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useThemeType } from '@/ui/design/theme/themeType';
import { type ColorFlags, getContentPrimaryColor, getThemeColor } from './colors';
import { Shimmer } from './Shimmer';

interface SkeletonLoaderProps extends ColorFlags {
  /**
   * `Loader`s, or `SkeletonCanvas`es for other shapes. They can be inside other views. Other content doesn't shimmer.
   */
  children?: ReactNode;
}

/** The placeholder of a page or of a part of it. One light band moves over all shapes inside. */
export const SkeletonLoader = memo(function SkeletonLoader({ children, ...flags }: SkeletonLoaderProps) {
  const theme = useTheme();
  const { isLight } = useThemeType();
  const { t } = useTranslation('components');
  // Use the darker of the light theme's two tones, because only this one is visible on a page.
  const look = { theme, isLight, isDark: isLight, ...flags };
  return (
    <View
      accessible={true}
      role="progressbar"
      aria-label={t('refreshControlLoader.loading')}
      style={commonStyles.flex1}
    >
      <Shimmer base={getContentPrimaryColor(look)} highlight={getThemeColor(look).tertiary}>
        {children}
      </Shimmer>
    </View>
  );
});
