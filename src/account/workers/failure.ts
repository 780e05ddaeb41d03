import { getPromiseError, type PromiseError } from '@/base/errors';
import { AppConstants } from '@/platform/appConstants';

/** The key of the text for a code of the services. */
type Texts = Readonly<Partial<Record<string, string>>>;

const general: Texts = {
  [AppConstants.Error.Server.code]: 'common:error.somethingWentWrong',
};

/**
 * A failure as screens show it. The services' own sentences are English, so those codes that tell a person something
 * have a text of ours, and all others a general one.
 */
export function getServiceFailure(error: unknown, texts?: Texts): PromiseError {
  const failure = getPromiseError(error);
  const translationKey = texts?.[failure.code] ?? general[failure.code] ?? failure.translationKey;
  return { ...failure, translationKey };
}
