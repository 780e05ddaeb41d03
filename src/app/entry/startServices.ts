import { loadWithRetry } from '@/base/loadWithRetry';
import { provideAnalyticsSink } from '@/platform/analytics';
import { remoteConfigService } from '@/platform/remoteConfig';
import { splash } from '@/platform/splash';

/** Starts services that the first screen doesn't need. */
export async function startServices(): Promise<void> {
  await splash.hidden;
  remoteConfigService.init();
  await splash.usable;
  const { analyticsServices } = await loadWithRetry(() => import('@/cloud/analytics/services'));
  provideAnalyticsSink(analyticsServices);
}
