import type { ReactNode } from 'react';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { type ViewFooterItem, ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

interface Props {
  title: string;
  footer?: readonly ViewFooterItem[];
  children?: ReactNode;
}

/** A page for testers. It exists in English only. */
export const DeveloperPage = ({ title, footer, children }: Props) => (
  <ViewWrapper
    navBar={<NavBar title={title} leftComponent="backButton" hasBorderBottom={false} />}
    footer={footer}
  >
    {children}
  </ViewWrapper>
);
