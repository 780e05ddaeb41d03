import { getCodeName } from '@/base/catalogue/codeNames';
import { OTA_STATUS } from '@/base/catalogue/statusCodes';
import { Errors, type PromiseError } from '@/base/errors';

/**
 * Returns the error of a failed firmware update. Its message contains the name of the code, which the support team
 * knows.
 */
export function getOtaError(status: number | null | undefined): PromiseError {
  const code = getCodeName(OTA_STATUS, status) ?? '';
  const message = `Something went wrong.\nPlease try again.${code && `\n\nError: ${code}`}`;
  return Errors.Unknown({ code, message, translationKey: 'errors:device.unknown' }).promiseError;
}
