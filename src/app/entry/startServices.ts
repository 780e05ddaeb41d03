import { analyticsLog } from '@/base/log';
import { provideAnalyticsSink } from '@/platform/analytics';
import { remoteConfigService } from '@/platform/remoteConfig';
import { splash } from '@/platform/splash';

/** Starts what the first screen can do without. */
export async function startServices(): Promise<void> {
  await splash.hidden;
  remoteConfigService.init();
  try {
    const { analyticsServices } = await import('@/cloud/analytics/services');
    provideAnalyticsSink(analyticsServices);
  } catch (error) {
    analyticsLog.error('Analytics did not load:', error);
  }
}
