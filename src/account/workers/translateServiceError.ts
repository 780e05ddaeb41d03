import { getPromiseError, type PromiseError } from '@/base/errors';
import { AppConstants } from '@/platform/appConstants';

/** Translation keys of error messages, keyed by the services' error codes. */
type Texts = Readonly<Partial<Record<string, string>>>;

const general: Texts = {
  [AppConstants.Error.Server.code]: 'common:error.somethingWentWrong',
};

/**
 * Returns an error with a translated text for the screens. The services' own texts are English only. Codes without a
 * text in `texts` get a general one.
 */
export function translateServiceError(error: unknown, texts?: Texts): PromiseError {
  const failure = getPromiseError(error);
  const translationKey = texts?.[failure.code] ?? general[failure.code] ?? failure.translationKey;
  return { ...failure, translationKey };
}
