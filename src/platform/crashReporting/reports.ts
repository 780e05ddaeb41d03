import { config } from '@/base/config';
import { AppError } from '@/base/errors';
import type { CaptureMessageOptions, CrashReport, CrashReporting, Span, SpanOptions } from './types';

/** Functions that the reporting library has on phones and in browsers. */
interface ReportClient {
  setUser(user: { id: string; email?: string } | null): void;
  captureException(error: Error, details: Omit<CrashReport, 'error'>): void;
  captureMessage(message: string, context?: CaptureMessageOptions): void;
  addBreadcrumb(breadcrumb: Parameters<CrashReporting['sentryAddBreadcrumb']>[0]): void;
  startInactiveSpan(start: SpanOptions): Span | undefined;
}

/** The library's status for failed work. */
const FAILED = 2;

function toError(value: unknown): Error {
  // Return a new object for a predefined error, which can be thrown repeatedly. The library reports each object only
  // once.
  if (typeof value === 'function' && AppError.isAppError(value)) return new AppError(value.promiseError);
  if (value instanceof Error) return value;
  const isRecord = typeof value === 'object' && value !== null;
  return new Error(isRecord && 'message' in value ? String(value.message) : 'unexpected');
}

export function createCrashReporter(client: ReportClient) {
  return {
    sentrySetUser(user) {
      // Remove the user after a sign-out, so that later reports don't belong to the previous user.
      if (!user?.user_id) return client.setUser(null);
      const email = config.ENV !== 'PROD' && user.email;
      client.setUser(email ? { id: user.user_id, email } : { id: user.user_id });
    },
    sentryCaptureException({ error, tags, extra }) {
      client.captureException(toError(error), { tags, extra });
    },
    sentryCaptureMessage: (message, context) => client.captureMessage(message, context),
    sentryAddBreadcrumb: (breadcrumb) => client.addBreadcrumb(breadcrumb),
    startSpan: (start) => client.startInactiveSpan(start),
    finishSpan(span: Span | undefined, error?: unknown) {
      if (error) span?.setStatus({ code: FAILED, message: toError(error).message });
      span?.end();
    },
  } satisfies Partial<CrashReporting>;
}
