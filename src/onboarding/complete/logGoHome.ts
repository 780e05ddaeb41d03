/*
 * Logs a press of the button that ends the set-up as a click event, with the appliance and, where
 * known, its model.
 */
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';

interface GoHome {
  screen?: ScreenName;
  deviceId: string;
  /** English text of the pressed button. */
  label?: string;
  /**
   * Undefined if the route brought no analytics data.
   */
  modelNumber?: string;
}

export const logGoHome = ({ screen = SCREENS.SETUP_COMPLETE, deviceId, label, modelNumber }: GoHome) =>
  logClick(screen, {
    component_name: ComponentNames.go_to_home_button,
    component_content: label,
    component_content_id: deviceId,
    feature_code: 'onboarding',
    model_number: modelNumber,
  });
