/*
 * Draws the tag for the warning that CookingStatusProvider has worked out, and nothing visible if
 * there is none. Flags and press handler both come from the context, so the component has no props
 * and renders when the context's value changes. Outside a provider, the context's defaults keep
 * the tag hidden.
 */
import { memo, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { capitalize } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { Tag } from '@/ui/design/controls/Tag';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { CookingStatusContext } from './CookingStatusProvider';
import { getStatusAppearance } from './statusFlags';

/** Tag on a cook's page with its most important warning. */
export const CookingStatus = memo(function CookingStatus() {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { screenType } = useTheme().deviceInfo;
  // The handler is split off, so that getStatusAppearance receives nothing but flags.
  const { handleOnPress, ...flags } = useContext(CookingStatusContext);
  // Unlike null, an empty view still counts as a child in the parent's layout, for example for its
  // gaps.
  if (!flags.shouldShowStatus) return <View />;
  const appearance = getStatusAppearance(flags);
  const icon = { name: appearance.icon, color: appearance.color };
  // The icon's side depends on whether the appearance has the key isIconRight at all, not on its
  // value. Even false would put the icon on the right.
  return (
    <View style={styles.centered}>
      <Tag
        title={capitalize(t(appearance.text, { screenType }))}
        color={appearance.background}
        contentColor={appearance.color}
        {...('isIconRight' in appearance ? { rightIcon: icon } : { leftIcon: icon })}
        onPress={handleOnPress}
      />
    </View>
  );
});

const styles = StyleSheet.create({ centered: { alignItems: 'center' } });
