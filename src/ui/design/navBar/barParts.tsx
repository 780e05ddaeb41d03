/*
 * Turns the bar's properties into render functions. An empty part gives undefined instead of a
 * function, which tells the bar to use its text title or, without side parts, to reserve no button
 * width.
 */
import type { ReactElement } from 'react';
import { type BackButtonIcon, NavBarBackButton } from './NavBarBackButton';
import { NavBarHeader, type NavBarPart } from './NavBarHeader';

export type NavBarLeftPart = BackButtonIcon | NavBarPart;

/** Properties that the bar passes to its left side. */
interface LeftPartProps {
  onPress?: () => void;
}

export function getHeaderLeft(leftComponent?: NavBarLeftPart, onBackButtonPress?: () => void) {
  if (!leftComponent) return undefined;
  if (typeof leftComponent !== 'string') return () => <NavBarHeader component={leftComponent} />;
  // `props` brings the bar's own way back as `onPress`. The button prefers `onBackButtonPress` if
  // there is one.
  return (props: LeftPartProps) => (
    <NavBarBackButton icon={leftComponent} onBackButtonPress={onBackButtonPress} {...props} />
  );
}

export const getHeaderTitle = (centerComponent?: ReactElement) =>
  centerComponent ? () => centerComponent : undefined;

export const getHeaderRight = (rightComponent?: NavBarPart) =>
  rightComponent ? () => <NavBarHeader component={rightComponent} /> : undefined;
