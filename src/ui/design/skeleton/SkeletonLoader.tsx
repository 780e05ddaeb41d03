import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useThemeType } from '@/ui/design/theme/themeType';
import { type ColorFlags, getContentPrimaryColor, getThemeColor } from './colors';
import { Shimmer } from './Shimmer';

interface SkeletonLoaderProps extends ColorFlags {
  /** `Loader`s, and `SkeletonCanvas`es for shapes of your own, in whatever layout. Nothing else shimmers. */
  children?: ReactNode;
}

/** The placeholder of a page or of a part of it: one band of light runs over all the shapes inside. */
export const SkeletonLoader = memo(function SkeletonLoader({ children, ...flags }: SkeletonLoaderProps) {
  const theme = useTheme();
  const { isLight } = useThemeType();
  const { t } = useTranslation('components');
  // Of the light theme's two tones only the darker one shows on a page.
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
