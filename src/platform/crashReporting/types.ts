import type { ComponentType } from 'react';

interface Details {
  tags?: Record<string, string | number | boolean>;
  extra?: Record<string, unknown>;
}

export interface CrashReport extends Details {
  /** Any caught value, not necessarily an error. */
  error: unknown;
}

type Severity = 'fatal' | 'error' | 'warning' | 'log' | 'info' | 'debug';

export interface CaptureMessageOptions extends Details {
  level?: Severity;
}

/** Something that happened before a failure. Reports contain the latest of these events. */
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

/** A piece of work whose duration is measured. */
export interface SpanOptions {
  /** Kind of work, such as "guidedCooking". The reporting service compares durations of the same kind. */
  op: string;
  name: string;
  attributes?: Record<string, string | number | boolean | undefined>;
}

/** A running measurement, created by `startSpan`. Callers only pass it to `finishSpan`. */
export interface Span {
  setStatus(status: { code: 2; message: string }): unknown;
  end(): void;
}

/** Reports crashes and errors. The functions return immediately, and don't tell whether a report was sent. */
export interface CrashReporting {
  /** Called once, when the app's root module loads. */
  sentryInit(): void;
  /** Sets the user of the following reports. Without a `user_id`, reports have no user. */
  sentrySetUser(user?: ReportedUser | null): void;
  sentryCaptureException(report: CrashReport): void;
  sentryCaptureMessage(message: string, context?: CaptureMessageOptions): void;
  sentryAddBreadcrumb(breadcrumb: Breadcrumb): void;
  /** Returns undefined if the reporting library hasn't loaded. */
  startSpan(start: SpanOptions): Span | undefined;
  /** Ends the measurement. If the work has failed, `error` is the reason. */
  finishSpan(span: Span | undefined, error?: unknown): void;
  /**
   * The app registers its navigation container here when it is ready, so that the library measures changes of the
   * screen.
   */
  routingInstrumentation: { registerNavigationContainer(container: unknown): void };
  sentryWrap<Props extends Record<string, unknown>>(Root: ComponentType<Props>): ComponentType<Props>;
  /** Crashes the app in its native code. Does nothing in browsers. */
  crashNatively(): void;
}
