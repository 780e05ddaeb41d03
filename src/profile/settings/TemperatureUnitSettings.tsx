import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { ChoiceList } from '@/ui/shared/pickers/ChoiceList';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

const choices = ['device', 'celsius', 'fahrenheit'] as const;

/** Setting for the temperature unit. A change applies immediately. */
export function TemperatureUnitSettings() {
  const { t } = useTranslation('screens', { keyPrefix: 'temperatureUnitSetting' });
  const setting = useTemperatureUnitSetting();

  function choose(value: string) {
    setting.setSetting(value);
    logClick(SCREENS.TEMPERATURE_UNIT_SETTING, {
      component_name: 'settings_select',
      component_content: 'temperature_unit',
      feature_code: 'user_settings',
      extra_attributes: { value },
    });
  }

  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
    >
      <ChoiceList
        label={t('title')}
        choices={choices}
        getText={(context) => t('listItem', { context })}
        selected={setting.settingValue}
        onSelect={choose}
      />
    </ViewWrapper>
  );
}
