import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';
import { useAmbientSettings } from './useAmbientSettings';

interface AmbientSettingsListItemProps {
  deviceId: string;
  /** Whether to show a hint about this row, which appears once per installation. */
  shouldShowTooltip?: boolean;
  /** Section of the list, for analytics. */
  sectionName: string;
}

/** Row that says whether a hub's ambient temperatures are shown, and opens the drawer to change that. */
export const AmbientSettingsListItem = memo(function AmbientSettingsListItem({
  deviceId,
  shouldShowTooltip = false,
  sectionName,
}: AmbientSettingsListItemProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'thermometer.ambientSettings' });
  const { showAmbientTemperature } = useAmbientSettings(deviceId);
  const styles = useStyles();

  return (
    <DeprecatedListItem
      hasPadding={true}
      verticalPadding="large"
      onPress={() => modalPortal.show('AmbientSettingsDrawer', { deviceId, sectionName })}
      actionElement={
        <View style={styles.icons}>
          <Tooltip id={TooltipIdEnum.AmbientSettings} isShownAtOnce={true} disabled={!shouldShowTooltip}>
            <DeprecatedIcon name={showAmbientTemperature ? 'eyeOn' : 'eyeOff'} size={24} />
          </Tooltip>
          <DeprecatedIcon name="right" size={24} color="text" />
        </View>
      }
      description={t('title')}
    />
  );
});

const useStyles = makeStyles(({ spacing }) => ({ icons: { flexDirection: 'row', gap: spacing.s } }));
