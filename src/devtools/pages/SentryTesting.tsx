import { memo } from 'react';
import { Errors } from '@/base/errors';
import { crashNatively } from '@/platform/crashReporting';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeveloperPage } from './DeveloperPage';

/** Throws an error that nothing catches, so that it is reported like a real one. */
function fail(): never {
  throw Errors.Test.SentryException();
}

/** Causes errors on purpose, to check that their reports arrive. */
const SentryTesting = memo(function SentryTesting() {
  return (
    <DeveloperPage title="Sentry Testing">
      <DeprecatedListItem description="Exception" onPress={fail} />
      <DeprecatedListItem description="Native Crash" onPress={crashNatively} />
    </DeveloperPage>
  );
});
export default SentryTesting;
