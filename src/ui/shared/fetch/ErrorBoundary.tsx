import { Component, type ReactNode } from 'react';
import { sentryCaptureException } from '@/platform/crashReporting';

interface ErrorBoundaryProps {
  /** Shown once drawing the children failed, until the boundary itself goes away. */
  fallback?: ReactNode;
  children?: ReactNode;
}

export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false };

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: unknown) {
    sentryCaptureException({ error, tags: { functionName: 'ErrorBoundary' } });
  }

  override render() {
    return this.state.hasError ? this.props.fallback : this.props.children;
  }
}
