import { Component, type ReactNode } from 'react';
import { sentryCaptureException } from '@/platform/crashReporting';

interface ErrorBoundaryProps {
  /** Shown after the children have failed to render, until the boundary is unmounted. */
  fallback?: ReactNode;
  /** Whether the error was already reported to the error tracking. It isn't reported again then. */
  isAlreadyReported?: boolean;
  children?: ReactNode;
}

export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false };

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: unknown) {
    if (this.props.isAlreadyReported) return;
    sentryCaptureException({ error, tags: { functionName: 'ErrorBoundary' } });
  }

  override render() {
    return this.state.hasError ? this.props.fallback : this.props.children;
  }
}
