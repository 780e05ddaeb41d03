import { navigate, navigationRef, resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';

/** Returns to the account screen. Opens a new one if the navigation was reset meanwhile. */
export function openAccountInformation(): void {
  const routes = navigationRef.getRootState()?.routes ?? [];
  if (routes.some(({ name }) => name === SCREENS.ACCOUNT_INFORMATION)) {
    navigate(SCREENS.ACCOUNT_INFORMATION);
    return;
  }
  const tabs = { index: 0, routes: [{ name: SCREENS.MORE }] };
  const main = { name: SCREENS.MAIN, state: tabs };
  resetRoot({ index: 1, routes: [main, { name: SCREENS.ACCOUNT_INFORMATION }] });
}
