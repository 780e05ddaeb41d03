import { getCodeName } from '@/base/catalogue/codeNames';
import { OTA_STATUS } from '@/base/catalogue/statusCodes';
import { Errors, type PromiseError } from '@/base/errors';

/** Why a firmware update failed. The support knows the code by its name. */
export function getOtaError(status: number | null | undefined): PromiseError {
  const code = getCodeName(OTA_STATUS, status) ?? '';
  const message = `Something went wrong.\nPlease try again.${code && `\n\nError: ${code}`}`;
  return Errors.Unknown({ code, message, translationKey: 'errors:device.unknown' }).promiseError;
}
