import { useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { sentryCaptureException } from '@/platform/crashReporting';
import { restart } from '@/platform/restart';
import { useCountryCodeSetting } from '@/state/settings/useSetting';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { ChoiceList } from '@/ui/shared/pickers/ChoiceList';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

const choices = ['device', 'US', 'GB'] as const;

/** Setting for the region. It determines which features the app has, so a change restarts the app. */
export function RegionSettings() {
  const { t } = useTranslation('screens', { keyPrefix: 'regionSetting' });
  const setting = useCountryCodeSetting();
  const [value, setValue] = useState(setting.settingValue);
  const [isBusy, setBusy] = useState(false);

  async function save() {
    setBusy(true);
    setting.setSetting(value);
    try {
      await logClick(SCREENS.REGION_SETTING, {
        component_name: 'settings_select',
        component_content: 'country_code',
        feature_code: 'user_settings',
        extra_attributes: { value },
      });
    } catch (error) {
      sentryCaptureException({ error, tags: { functionName: 'RegionSettings' } });
    } finally {
      restart.restartApp();
    }
  }

  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="closeButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      footer={[
        <Typography key="warning" variant="subhead1" color="neutral" textAlign="center">
          {t('changeRegionWarning')}
        </Typography>,
        {
          children: t('changeRegionButton'),
          disabled: value === setting.settingValue,
          loading: isBusy,
          onPress: save,
        },
      ]}
    >
      <ChoiceList
        label={t('title')}
        choices={choices}
        getText={(context) => t('listItem', { context })}
        selected={value}
        onSelect={setValue}
      />
    </ViewWrapper>
  );
}
