import { config } from '@/base/config';
import { useAppSelector } from '@/state/access/hooks';
import { deviceInfoSelector } from '@/state/app/selectors';

export function useAppVersion() {
  const { APP_VERSION: version = '', BUILD_NUMBER: buildNumber = '' } = useAppSelector(deviceInfoSelector);
  return { version, buildNumber };
}

/** Returns the version of the app. Testers also see the build number: "2.3.1 (456)". */
export function useAppVersionLabel(): string {
  const { version, buildNumber } = useAppVersion();
  return config.ENV === 'PROD' || !buildNumber ? version : `${version} (${buildNumber})`;
}
