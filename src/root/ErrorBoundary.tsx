import { Component, type ReactNode } from 'react';
import { sendMessage } from '@/reporting';
import { LoadingError } from '@/ui';

interface Props {
  children: ReactNode;
}

/** Shows an error message with a retry button, instead of an empty page, if a component fails to render. */
export class ErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(error: unknown) {
    sendMessage('draw', error);
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return <LoadingError onRetry={() => this.setState({ hasFailed: false })} />;
  }
}
