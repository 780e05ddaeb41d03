import type { ComponentType } from 'react';

interface Details {
  tags?: Record<string, string | number | boolean>;
  extra?: Record<string, unknown>;
}

export interface CrashReport extends Details {
  /** Whatever was caught; it need not be an error. */
  error: unknown;
}

type Severity = 'fatal' | 'error' | 'warning' | 'log' | 'info' | 'debug';

export interface MessageContext extends Details {
  level?: Severity;
}

/** Something that happened before a failure; reports carry the latest of them. */
interface Breadcrumb {
  category: string;
  message: string;
  type?: string;
  level?: Severity;
  data?: Record<string, unknown>;
}

interface ReportedUser {
  user_id?: string | null;
  email?: string | null;
}

/** One piece of work whose duration is measured. */
export interface SpanStart {
  /** What kind of work it is, by which durations are compared. */
  op: string;
  name: string;
  attributes?: Record<string, string | number | boolean | undefined>;
}

/** Opaque; made by `startSpan`. */
export interface Span {
  setStatus(status: { code: 2; message: string }): unknown;
  end(): void;
}

/** Calls return at once, and nobody depends on what becomes of a report. */
export interface CrashReporting {
  /** Called once, when the app's root module loads. */
  sentryInit(): void;
  /** Does nothing without a `user_id`. */
  sentrySetUser(user?: ReportedUser | null): void;
  sentryCaptureException(report: CrashReport): void;
  sentryCaptureMessage(message: string, context?: MessageContext): void;
  sentryAddBreadcrumb(breadcrumb: Breadcrumb): void;
  /** Nothing while the reporting library isn't there. */
  startSpan(start: SpanStart): Span | undefined;
  /** With the error when the work has failed. */
  finishSpan(span: Span | undefined, error?: unknown): void;
  /** The router registers its container when that is ready, so that changes of screen are measured. */
  routingInstrumentation: { registerNavigationContainer(container: unknown): void };
  /** Wraps the app's root view. */
  sentryWrap<Props extends Record<string, unknown>>(Root: ComponentType<Props>): ComponentType<Props>;
  /** Ends the app as a fault in its native code would. A browser has none. */
  crashNatively(): void;
}
