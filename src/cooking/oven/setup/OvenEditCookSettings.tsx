import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { isDeepEqual } from '@/base/isDeepEqual';
import { ToafCookSettings } from '@/cooking/oven/settings/editor/ToafCookSettings';
import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import { useToafCookSettings } from '@/cooking/oven/settings/useToafCookSettings';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logEvent } from '@/platform/analytics';
import type { ProbeRecord } from '@/state/device/types';
import { Button } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { ChosenProbe } from './ChosenProbe';
import { getEventParams } from './editAnalytics';
import { SetupPage } from './SetupPage';

interface EditCookSettingsParams {
  deviceId: string;
  /** The settings on the preset's page. */
  cookSettings: OvenCookSettings;
  selectedProbe: ProbeRecord | undefined;
  /** Whether only a probe can end the cook. */
  tempBasedOnly: boolean;
  presetPath: string;
  /** Called only when the changes are saved. */
  changeCookSettings: (settings: OvenCookSettings) => void;
  onProbeSelected: (probe: ProbeRecord | undefined) => void;
}

interface Props {
  route: { params: EditCookSettingsParams };
}

/** Changes an oven preset's settings and its probe before the cook starts. */
export function OvenEditCookSettings({ route: { params } }: Props) {
  const { deviceId, presetPath, tempBasedOnly, selectedProbe, cookSettings: original } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'editCookSettings' });
  const { goBack } = useAppNavigation();
  const closeDialogWithView = useCloseDialogWithView();
  const styles = useStyles();
  const [probe, setProbe] = useState(selectedProbe);
  const { cookSettings, updateCookSettings } = useToafCookSettings(original);
  const [first, ...others] = cookSettings.cooking_methods;
  const isUnchanged = isDeepEqual(cookSettings, original) && isDeepEqual(probe, selectedProbe);

  function change({ updates, actionIndex }: CookSettingsChange) {
    updateCookSettings({ updates, actionIndex });
    const event = getEventParams({
      updates,
      actionIndex,
      presetPath,
      originalCookSettings: original,
      isProbeCook: !!probe,
    });
    if (event) logEvent('times_temps.result.edit_cook', event);
  }
  const changeProbe = () =>
    closeDialogWithView(
      modalPortal.show('ScanProbesDrawer', {
        deviceId,
        initialSelectedProbe: probe,
        analyticsComponentContent: presetPath,
        onProbeSelected: setProbe,
        onProbeRemoved: () => setProbe(undefined),
      }),
    );
  function save() {
    params.changeCookSettings(cookSettings);
    params.onProbeSelected(probe);
    goBack();
  }
  return (
    <SetupPage
      deviceId={deviceId}
      title={t('pageTitle')}
      footer={
        <>
          <Button variant="primary" size="large" disabled={isUnchanged} onPress={save}>
            {t('saveButton')}
          </Button>
          <Button variant="tertiaryOnSurface" size="large" onPress={goBack}>
            {t('cancelButton')}
          </Button>
        </>
      }
    >
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.settings}>
        {first && others.length === 0 && (
          <TitleHeader title={t(`common:ovenMethod.${first.cooking_method}`)} />
        )}
        <View>
          <ChosenProbe probe={probe} onPress={changeProbe} />
          <ToafCookSettings
            cookSettings={cookSettings}
            hasProbe={!!probe || tempBasedOnly}
            onSettingsChange={change}
          />
        </View>
      </ScrollView>
    </SetupPage>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  settings: { gap: spacing.sm, paddingHorizontal: spacing.sm, paddingVertical: spacing.s },
}));
