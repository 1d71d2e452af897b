import type { PropsWithChildren } from 'react';
import { RootViewScreenComponent } from '@/ui';

/** The white ground of a songbook screen; its children take the whole width. */
export const EbookPage = ({ children }: PropsWithChildren) => (
  <RootViewScreenComponent style={{ alignItems: 'stretch' }}>{children}</RootViewScreenComponent>
);
