import { Component, type ReactNode } from 'react';
import { sentryCaptureException } from '@/platform/crashReporting';

interface ErrorBoundaryProps {
  /** Shown once drawing the children failed, until the boundary itself goes away. */
  fallback?: ReactNode;
  /** Such a failure is reported already. */
  isKnown?: boolean;
  children?: ReactNode;
}

export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false };

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: unknown) {
    if (this.props.isKnown) return;
    sentryCaptureException({ error, tags: { functionName: 'ErrorBoundary' } });
  }

  override render() {
    return this.state.hasError ? this.props.fallback : this.props.children;
  }
}
