import type { AppStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { themeSelector } from '@/state/app/selectors';
import type { ThemeTypeSource } from '@/ui/design/theme/themeType';

/** Connects the themes to the user's choice in the App slice, which `ui/design` can't import. */
export const createThemeSource = (store: AppStore): ThemeTypeSource => ({
  get: () => themeSelector(store.getState()),
  set: (themeType) => store.dispatch(appActionCreators.setTheme(themeType)),
  subscribe: store.subscribe,
});
