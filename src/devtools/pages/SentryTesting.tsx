import { memo } from 'react';
import { Errors } from '@/base/errors';
import { crashNatively } from '@/platform/crashReporting';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeveloperPage } from './DeveloperPage';

/** Nobody catches it, so that it takes the way of a real fault. */
function fail(): never {
  throw Errors.Test.SentryException();
}

/** Fails on purpose, to see the reports of it arrive. */
const SentryTesting = memo(function SentryTesting() {
  return (
    <DeveloperPage title="Sentry Testing">
      <DeprecatedListItem description="Exception" onPress={fail} />
      <DeprecatedListItem description="Native Crash" onPress={crashNatively} />
    </DeveloperPage>
  );
});
export default SentryTesting;
