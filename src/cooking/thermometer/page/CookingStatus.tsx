import { memo, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { capitalize } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { Tag } from '@/ui/design/controls/Tag';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { CookingStatusContext } from './CookingStatusProvider';
import { getStatusLook } from './cookingStatus';

/** The one tag of a cook's page. */
export const CookingStatus = memo(function CookingStatus() {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { screenType } = useTheme().deviceInfo;
  const { handleOnPress, ...flags } = useContext(CookingStatusContext);
  if (!flags.shouldShowStatus) return <View />;
  const look = getStatusLook(flags);
  const icon = { name: look.icon, color: look.color };
  return (
    <View style={styles.centered}>
      <Tag
        title={capitalize(t(look.text, { screenType }))}
        color={look.background}
        contentColor={look.color}
        {...('isIconRight' in look ? { rightIcon: icon } : { leftIcon: icon })}
        onPress={handleOnPress}
      />
    </View>
  );
});

const styles = StyleSheet.create({ centered: { alignItems: 'center' } });
