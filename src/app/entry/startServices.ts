import { loadPatiently } from '@/base/loadPatiently';
import { provideAnalyticsSink } from '@/platform/analytics';
import { remoteConfigService } from '@/platform/remoteConfig';
import { splash } from '@/platform/splash';

/** Starts what the first screen can do without. */
export async function startServices(): Promise<void> {
  await splash.hidden;
  remoteConfigService.init();
  await splash.usable;
  const { analyticsServices } = await loadPatiently(() => import('@/cloud/analytics/services'));
  provideAnalyticsSink(analyticsServices);
}
