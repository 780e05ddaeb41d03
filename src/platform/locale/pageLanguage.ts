/** For a browser, whose screen readers speak as the page says. A phone's know the app's language. */
export const setPageLanguage = (_languageTag: string): void => undefined;
