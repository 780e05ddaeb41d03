import type * as phone from './pageLanguage';

export const setPageLanguage: typeof phone.setPageLanguage = (languageTag) => {
  document.documentElement.lang = languageTag;
};
