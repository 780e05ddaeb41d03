import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { checkAndRefreshToken } from '@/cloud/identityToken';
import { DEVICES_SERVICE, type TransferFile } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { modelNumberSelector } from '@/state/device/selectors';
import { type ConfirmedWrite, createConfirmedCommand, writeAndConfirm } from './confirmedWrites';

const CERTIFICATE = 'root.ca.bundle.pem';

type Request = ReturnType<typeof actions.fileTransfer>['payload'];

/** Cookers receive files as text, other appliances as bytes. */
export const getFileType = (modelNumber: string) =>
  smartCookerTypes.includes(modelNumber) ? 'string' : 'buffer';

/**
 * Returns the headers that identify the signed-in user. The service requires them for files, but not for other
 * requests.
 */
function* getAuthorization() {
  const token = yield* checkAndRefreshToken();
  return { headers: { Authorization: `Bearer ${token}` } };
}

/** Fetches the file from the devices service, which prepares it for the appliance. */
function* fetchFile({ deviceId, fileName }: Request, modelNumber: string): SagaGenerator<TransferFile> {
  const type = getFileType(modelNumber);
  const service = { ...DEVICES_SERVICE };
  if (fileName === 'serverCertificate') {
    return yield* fetchApi({
      ...service,
      functionName: 'getCertificates',
      functionParams: [type, CERTIFICATE, yield* getAuthorization()],
    });
  }
  if (fileName === 'config') {
    return yield* fetchApi({
      ...service,
      functionName: 'getFileTransfer',
      functionParams: [deviceId, type, fileName, yield* getAuthorization()],
    });
  }
  throw Errors.App.InvalidInput({ message: 'Invalid file name' });
}

/**
 * Returns a block's hex digits, as cookers need them. Removes the two characters that some blocks have before the
 * digits. For other appliances, these are removed when the command is encoded.
 */
const readDigits = (block: unknown) => String(block).replace(/^(?![\da-f]{2})../i, '');

const fileStep = createConfirmedCommand('ftp');

interface Piece {
  step: ConfirmedWrite;
  name: string;
  value?: unknown;
}

function listPieces({ fileInfoBuffer, buffer = [] }: TransferFile, isCooker: boolean): Piece[] {
  if (isCooker) {
    return [
      { step: writeAndConfirm, name: 'file_transfer_start', value: fileInfoBuffer.data },
      ...buffer.map((block) => ({
        step: writeAndConfirm,
        name: 'file_transfer_data',
        value: readDigits(block),
      })),
    ];
  }
  return [
    { step: fileStep, name: 'file_write_start', value: { fileInfoBuffer: fileInfoBuffer.data } },
    ...buffer.map((dataBlock) => ({ step: fileStep, name: 'file_write_transfer', value: { dataBlock } })),
    { step: fileStep, name: 'file_write_end' },
  ];
}

/** Sends a file to an appliance in pieces. Stops at the first piece that the appliance doesn't confirm. */
export function* fileTransfer({ payload }: ReturnType<typeof actions.fileTransfer>): SagaGenerator<void> {
  const { deviceId, requestId } = payload;
  const own = { deviceId, requestId };
  try {
    const modelNumber = yield* select(modelNumberSelector, { deviceId });
    const file = yield* fetchFile(payload, modelNumber);
    for (const { step, name, value } of listPieces(file, smartCookerTypes.includes(modelNumber))) {
      const failure = yield* step(deviceId, name, value);
      if (failure) throw failure;
    }
    yield* put(withMeta(actions.fileTransferSuccess(true), own));
  } catch (error) {
    workerLog.error('fileTransfer error:', error);
    yield* put(withMeta(actions.fileTransferFailed(getPromiseError(error)), own));
  }
}
