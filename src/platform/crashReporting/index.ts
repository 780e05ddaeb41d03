import * as Sentry from '@sentry/react-native';
import { config } from '@/base/config';
import { reportingOptions } from './options';
import { createCrashReporter } from './reports';
import type { CrashReporting } from './types';

const navigationIntegration = Sentry.reactNavigationIntegration({ enableTimeToInitialDisplay: true });

const crashReporting: CrashReporting = {
  ...createCrashReporter(Sentry),
  routingInstrumentation: navigationIntegration,
  sentryWrap: Sentry.wrap,
  crashNatively: Sentry.nativeCrash,
  sentryInit() {
    if (!config.SENTRY_DSN) return;
    Sentry.init({
      ...reportingOptions(),
      enableAutoSessionTracking: true,
      enableAppHangTracking: true,
      integrations: [Sentry.reactNativeTracingIntegration(), navigationIntegration],
    });
  },
};

export const {
  sentryInit,
  sentrySetUser,
  sentryCaptureException,
  sentryCaptureMessage,
  sentryAddBreadcrumb,
  startSpan,
  finishSpan,
  routingInstrumentation,
  sentryWrap,
  crashNatively,
} = crashReporting;
