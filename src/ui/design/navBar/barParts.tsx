import type { ReactElement } from 'react';
import { type BackButtonIcon, NavBarBackButton } from './NavBarBackButton';
import { type BarPart, NavBarHeader } from './NavBarHeader';

export type LeftPart = BackButtonIcon | BarPart;

/** Properties that the bar passes to its left side. */
interface LeftPartProps {
  onPress?: () => void;
}

export function getHeaderLeft(leftComponent?: LeftPart, onBackButtonPress?: () => void) {
  if (!leftComponent) return undefined;
  if (typeof leftComponent !== 'string') return () => <NavBarHeader component={leftComponent} />;
  return (props: LeftPartProps) => (
    <NavBarBackButton icon={leftComponent} onBackButtonPress={onBackButtonPress} {...props} />
  );
}

export const getHeaderTitle = (centerComponent?: ReactElement) =>
  centerComponent ? () => centerComponent : undefined;

export const getHeaderRight = (rightComponent?: BarPart) =>
  rightComponent ? () => <NavBarHeader component={rightComponent} /> : undefined;
