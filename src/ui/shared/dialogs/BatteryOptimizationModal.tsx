import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { batteryOptimization } from '@/platform/batteryOptimization';
import { useAppSelector } from '@/state/access/hooks';
import { screenLocationSelector } from '@/state/screen/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';

/** Delay before Android's own dialog opens, in ms, so that this dialog has closed by then. */
const REQUEST_DELAY_MS = 500;

/** Asks to turn off Android's battery optimization for the app, which delays or drops notifications of cooks. */
export const BatteryOptimizationModal = memo(function BatteryOptimizationModal() {
  const { t } = useTranslation('portal', { keyPrefix: 'batteryOptimizationModal' });
  const hide = useDialogHide();
  const screenName = useAppSelector(screenLocationSelector);
  const close = (component_content: 'not_now' | 'request_disable_optimization') => {
    hide();
    logClick(screenName, {
      component_name: ComponentNames.close_battery_optimization_modal,
      component_content,
      feature_code: 'battery_optimization_modal',
    });
  };
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      description={t('description')}
      buttons={[
        { text: t('button1'), onPress: () => close('not_now') },
        {
          text: t('button2'),
          color: 'surfaceAccent',
          onPress() {
            close('request_disable_optimization');
            setTimeout(batteryOptimization.RequestDisableOptimization, REQUEST_DELAY_MS);
          },
        },
      ]}
    />
  );
});
