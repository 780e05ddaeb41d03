/** Colour scheme of the parts that the platform renders itself: keyboard, pickers, menus, scroll bars. */
export interface AppColorScheme {
  setColorScheme(scheme: 'light' | 'dark'): void;
}
