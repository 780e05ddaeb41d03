/*
 * Shows the constant customPresets array as a screen with a title and a back button. The data is
 * available at once, so there is no loading state, and a plain map renders all the cards together,
 * each with the same icon offered for pinned presets.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CustomPresetCard } from './CustomPresetCard';
import { customPresets } from './customPresetData';

export function CustomPresets() {
  const { t } = useTranslation('screens', { keyPrefix: 'customPresets' });
  const styles = useStyles();
  return (
    <ViewWrapper navBar={<NavBar title={t('title')} leftComponent="backButton" />}>
      <View style={styles.list}>
        {customPresets.map((preset) => (
          <CustomPresetCard key={preset.id} preset={preset} pin={{ name: 'settings' }} />
        ))}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ list: { gap: spacing.s, paddingVertical: spacing.sm } }));
