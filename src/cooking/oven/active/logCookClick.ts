import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import type { ClickEventParams } from '@/platform/analytics/types';

/** Analytics parameters that all events of an oven's cook share. */
export type CookAnalytics = Pick<
  ClickEventParams,
  'model_number' | 'component_content_id' | 'screen_context'
>;

/** Logs what a user did on the screen of a running cook. */
export const logCookClick = (
  analytics: CookAnalytics | undefined,
  component: Pick<ClickEventParams, 'component_name' | 'component_content' | 'extra_attributes'>,
) => logClick(SCREENS.OVEN_CONTROL, { feature_code: 'active_cook', ...component, ...analytics });
