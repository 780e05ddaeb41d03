import { config } from '@/base/config';
import { loadWithRetry } from '@/base/loadWithRetry';
import { systemLog } from '@/base/log';
import { reportingOptions } from './options';
import { createCrashReporter } from './reports';
import type { CrashReporting } from './types';

type Library = typeof import('@sentry/browser');

/** Maximum number of reports that wait for the reporting library, which isn't part of the initial bundle. */
const MAX_WAITING = 100;
let waiting: ((library: Library) => void)[] = [];
let library: Library | undefined;

function report(send: (library: Library) => void): void {
  if (library) send(library);
  else if (config.SENTRY_DSN && waiting.length < MAX_WAITING) waiting.push(send);
}

function reportEarly(event: ErrorEvent | PromiseRejectionEvent): void {
  const error = 'reason' in event ? event.reason : event.error;
  report((sentry) => sentry.captureException(error));
}

async function load(): Promise<void> {
  // Collect errors until the library has loaded and listens for them itself.
  addEventListener('error', reportEarly);
  addEventListener('unhandledrejection', reportEarly);
  const loaded = await loadWithRetry(() => import('@sentry/browser'));
  removeEventListener('error', reportEarly);
  removeEventListener('unhandledrejection', reportEarly);
  loaded.init({ ...reportingOptions(), integrations: [loaded.browserTracingIntegration()] });
  library = loaded;
  for (const send of waiting) send(loaded);
  waiting = [];
}

const crashReporting: CrashReporting = {
  ...createCrashReporter({
    setUser: (user) => report((sentry) => sentry.setUser(user)),
    captureException: (error, details) => report((sentry) => sentry.captureException(error, details)),
    captureMessage: (message, context) => report((sentry) => sentry.captureMessage(message, context)),
    addBreadcrumb: (breadcrumb) => report((sentry) => sentry.addBreadcrumb(breadcrumb)),
    startInactiveSpan: (start) => library?.startInactiveSpan(start),
  }),
  // Does nothing in browsers, where the library detects another screen by the page's address.
  routingInstrumentation: { registerNavigationContainer() {} },
  sentryWrap: (Root) => Root,
  crashNatively() {},
  sentryInit() {
    if (!config.SENTRY_DSN) return;
    load().catch((error) => systemLog.error('Failed to load crash reporting:', error));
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
