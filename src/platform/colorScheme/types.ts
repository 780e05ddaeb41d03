/** The scheme in which the platform draws its own parts of the app: keyboard, pickers, menus, scroll bars. */
export interface AppColorScheme {
  setColorScheme(scheme: 'light' | 'dark'): void;
}
