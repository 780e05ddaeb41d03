import { View } from 'react-native';
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { customPresets, getCustomPresetDescription } from './customPresets';

/** All of an oven's own presets. */
export function CustomPresets() {
  const { t } = useTranslation('screens', { keyPrefix: 'customPresets' });
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  return (
    <ViewWrapper navBar={<NavBar title={t('title')} leftComponent="backButton" />}>
      <View style={styles.list}>
        {customPresets.map(({ id, name, icon, is_pined: isPinned, cooking_data: steps }) => (
          <ListCard
            key={id}
            title={name}
            image={resizeIcon(`${PRESET_ICON_BASE_URL}/${icon}`)}
            subtitle={getCustomPresetDescription(steps, toDisplayValue)}
            rightIcon={ListCardPresets.Arrow}
            rightIconSecondary={isPinned ? { name: 'settings' } : undefined}
          />
        ))}
      </View>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ list: { gap: spacing.s, paddingVertical: spacing.sm } }));
