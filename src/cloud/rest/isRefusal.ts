import { getPromiseError } from '@/base/errors';
import { AppConstants } from '@/platform/appConstants';

/** Without a word from the service, or without a new token for it, nothing is said about what was asked. */
const openCodes: unknown[] = [AppConstants.Error.Server.code, 'Unauthorized'];

/** Whether a service has said no. Anything else may be asked again. */
export const isRefusal = (error: unknown): boolean => !openCodes.includes(getPromiseError(error).code);
