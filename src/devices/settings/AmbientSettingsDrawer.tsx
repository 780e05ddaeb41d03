/*
 * Lets the user pick one of two options with a switch and stores the choice for one hub. The
 * switch takes its position from the stored setting, and a press runs `choose`, which updates the
 * slice, logs the click and then closes the drawer. The very first choice takes another path: an
 * explanation opens, and its button closes the drawer instead.
 */
import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick, logImpression } from '@/platform/analytics';
import { useSliceActions } from '@/state/access/hooks';
import { getStorageBoolean, setStorageItem } from '@/state/access/storage';
import { AmbientTemperatureEnum, type AmbientTemperatureSetting } from '@/state/ambientSettings/slice';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { Switch } from '@/ui/design/legacy/Switch';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useAmbientSettings } from './useAmbientSettings';

/**
 * Storage key that is set when the user makes the first choice here, for any hub. Only that choice is followed by an
 * explanation.
 */
const SEEN = 'ambientSettings.hasSeenTemperatureModal';

const { Show, Hide } = AmbientTemperatureEnum;

/** Lets the user show or hide the air temperature that a hub's probes measure. */
export const AmbientSettingsDrawer = memo(function AmbientSettingsDrawer({
  deviceId,
  sectionName,
}: DialogProps['AmbientSettingsDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'thermometer' });
  const { updateAmbientSettings } = useSliceActions('AmbientSettings');
  const { showAmbientTemperature } = useAmbientSettings(deviceId);
  const hide = useDialogHide();
  const styles = useStyles();

  // The setting is updated before the branch below, so the choice counts whether or not the
  // explanation follows.
  const choose = (ambientTemperature: AmbientTemperatureSetting) => {
    updateAmbientSettings({ deviceId, ambientTemperature });
    logClick(SCREENS.COOKER_CONTROL, {
      feature_code: 'ambient_settings',
      component_name: 'ambient_settings_toggle',
      component_content: ambientTemperature,
      section_name: sectionName,
    });
    // From the second choice on, the drawer closes at once. The early return also keeps the
    // impression below from being logged without a modal.
    if (getStorageBoolean(SEEN)) {
      hide();
      return;
    }
    // Stored before the modal opens, not when its button is pressed. So the explanation doesn't
    // come back if the user leaves it in another way.
    setStorageItem(SEEN, true);
    // The button gets the drawer's `hide`, so one press ends both the explanation and the drawer.
    modalPortal.show('InfoModal', {
      title: t('ambient.title'),
      description: t('ambient.description'),
      illustration: 'ambientTemp',
      size: 'xLarge',
      buttons: [{ text: t('gotIt'), closeOnPress: true, onPress: hide }],
    });
    logImpression(SCREENS.COOKER_CONTROL, {
      feature_code: 'ambient_settings',
      component_name: 'ambient_settings_modal',
    });
  };

  // The order of the icons must match `pressedIndex`: Show comes first, so 0 means that the
  // temperature is shown. The icons' names are the enum's values, which is why `choose` can store
  // the pressed name without converting it.
  return (
    <DrawerComponent title={t('ambientSettings.title')}>
      <Typography textAlign="center" style={styles.description}>
        {t('ambientSettings.description')}
      </Typography>
      <DeprecatedListItem
        description={t('ambientSettings.ambientTemperature')}
        actionElement={
          <Switch
            label={t('ambientSettings.ambientTemperature')}
            icons={[
              { name: Show, text: t('ambientSettings.show'), color: 'bgMain' },
              { name: Hide, text: t('ambientSettings.hide'), color: 'bgMain' },
            ]}
            pressedIndex={showAmbientTemperature ? 0 : 1}
            onPressed={(_, name) => choose(name as AmbientTemperatureSetting)}
          />
        }
      />
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ spacing }) => ({ description: { marginBottom: spacing.m } }));
