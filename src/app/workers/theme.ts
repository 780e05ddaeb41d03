import { call, put } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';
import { setEndpointAttribute } from '@/platform/analytics';
import { persistStorage } from '@/state/access/storage';
import { appActionCreators } from '@/state/app/actions';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';

export const COLOR_THEME = 'COLOR_THEME';

export const saveTheme = (theme: ThemeType) => persistStorage.setItem(COLOR_THEME, theme);

export async function getTheme(): Promise<ThemeType> {
  const stored = await persistStorage.getItem(COLOR_THEME);
  return stored === ThemeTypes.LIGHT ? ThemeTypes.LIGHT : ThemeTypes.DARK;
}

export function* loadTheme() {
  try {
    yield* put(appActionCreators.setTheme(yield* call(getTheme)));
  } catch (error) {
    sagaLog.error('loadTheme error:', error);
  }
}

export function* storeTheme({ payload: theme }: ReturnType<typeof appActionCreators.setTheme>) {
  try {
    yield* call(saveTheme, theme);
    setEndpointAttribute('app_theme', theme);
  } catch (error) {
    sagaLog.error('storeTheme error:', error);
  }
}
