import { config } from '@/base/config';
import { AppError } from '@/base/errors';
import type { CrashReport, CrashReporting, MessageContext, Span, SpanStart } from './types';

/** The part of the reporting library that both platforms share. */
interface ReportClient {
  setUser(user: { id: string; email?: string } | null): void;
  captureException(error: Error, details: Omit<CrashReport, 'error'>): void;
  captureMessage(message: string, context?: MessageContext): void;
  addBreadcrumb(breadcrumb: Parameters<CrashReporting['sentryAddBreadcrumb']>[0]): void;
  startInactiveSpan(start: SpanStart): Span | undefined;
}

/** The status by which the library marks what has failed. */
const FAILED = 2;

function toError(value: unknown): Error {
  // The library reports each object once, and an entry of the catalogue is thrown again and again.
  if (typeof value === 'function' && AppError.isAppError(value)) return new AppError(value.promiseError);
  if (value instanceof Error) return value;
  const isRecord = typeof value === 'object' && value !== null;
  return new Error(isRecord && 'message' in value ? String(value.message) : 'unexpected');
}

export function createReports(client: ReportClient) {
  return {
    sentrySetUser(user) {
      // Whoever has signed out has nothing to do with what comes next.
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
