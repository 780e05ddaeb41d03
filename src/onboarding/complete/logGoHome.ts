import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';

interface GoHome {
  deviceId: string;
  /** The pressed button in English. */
  label?: string;
  modelNumber?: string;
}

export const logGoHome = ({ deviceId, label, modelNumber }: GoHome) =>
  logClick(SCREENS.SETUP_COMPLETE, {
    component_name: ComponentNames.go_to_home_button,
    component_content: label,
    component_content_id: deviceId,
    feature_code: 'onboarding',
    model_number: modelNumber,
  });
