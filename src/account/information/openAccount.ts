import { navigate, navigationRef, resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';

/** Back to the account's screen, or to a new one where the stack was replaced on the way. */
export function openAccount(): void {
  const routes = navigationRef.getRootState()?.routes ?? [];
  if (routes.some(({ name }) => name === SCREENS.ACCOUNT_INFORMATION)) {
    navigate(SCREENS.ACCOUNT_INFORMATION);
    return;
  }
  const tabs = { index: 0, routes: [{ name: SCREENS.MORE }] };
  const main = { name: SCREENS.MAIN, state: tabs };
  resetRoot({ index: 1, routes: [main, { name: SCREENS.ACCOUNT_INFORMATION }] });
}
