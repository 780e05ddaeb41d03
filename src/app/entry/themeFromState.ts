import type { AppStore } from '@/state/access/store';
import { appActionCreators } from '@/state/app/actions';
import { themeSelector } from '@/state/app/selectors';
import type { ThemeTypeSource } from '@/ui/design/theme/themeType';

/** The user's choice of theme lives in the App slice, above the room of the themes. */
export const themeFromState = (store: AppStore): ThemeTypeSource => ({
  get: () => themeSelector(store.getState()),
  set: (themeType) => store.dispatch(appActionCreators.setTheme(themeType)),
  subscribe: store.subscribe,
});
