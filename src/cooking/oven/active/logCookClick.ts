import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import type { ClickEventParams } from '@/platform/analytics/types';

/** What every event of an oven's cook says of it. */
export type CookAnalytics = Pick<
  ClickEventParams,
  'model_number' | 'component_content_id' | 'screen_context'
>;

/** Tells analytics what somebody did on the screen of a running cook. */
export const logCookClick = (
  analytics: CookAnalytics | undefined,
  component: Pick<ClickEventParams, 'component_name' | 'component_content' | 'extra_attributes'>,
) => logClick(SCREENS.OVEN_CONTROL, { feature_code: 'active_cook', ...component, ...analytics });
