/*
 * Delivers small text files in the block format that appliances read. Certificates come from a
 * fixed table, while the configuration is built for each request from the appliance's record, and
 * both go through the same cutting step.
 */
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import { findAppliance } from './appliances.ts';

const BLOCK_BYTES = 128;

const files: Record<string, string> = {
  'root.ca.bundle.pem': `-----BEGIN CERTIFICATE-----\n${'VG9ydmVsIHNpbXVsYXRvcg=='.repeat(24)}\n-----END CERTIFICATE-----\n`,
};

/** Splits a file for appliances: a description, then blocks in hexadecimal that start with "0x". */
function cut(name: string, text: string) {
  const bytes = Buffer.from(text);
  // A text of 300 bytes gives the starts 0, 128 and 256, and the last block holds the remaining 44
  // bytes. An empty text gives no blocks.
  const starts = Array.from(
    { length: Math.ceil(bytes.length / BLOCK_BYTES) },
    (_, index) => index * BLOCK_BYTES,
  );
  const size = Buffer.alloc(4);
  // The length counts bytes, not characters, and is written with the lowest byte first: 300
  // becomes 44, 1, 0, 0. The file name follows directly after these four bytes.
  size.writeUInt32LE(bytes.length);
  return {
    fileInfoBuffer: { type: 'Buffer', data: [...size, ...Buffer.from(name)] },
    buffer: starts.map((start) => `0x${bytes.subarray(start, start + BLOCK_BYTES).toString('hex')}`),
  };
}

export const deviceFiles = [
  route({
    method: 'GET',
    path: '/certificates',
    auth: 'bearer',
    query: { type: ['string', 'buffer'], file_name: 'text' },
    handle({ query: { file_name } }) {
      const text = files[file_name];
      if (!text) throw new HttpError(404, 'NotFound', 'There is no such certificate');
      return cut(file_name, text);
    },
  }),
  route({
    method: 'GET',
    path: '/file-transfer',
    auth: 'bearer',
    query: { device_id: 'text', type: ['string', 'buffer'], file_name: ['config'] },
    handle({ query: { device_id, file_name } }, cloud) {
      const { serial_number, model_number } = findAppliance(cloud, device_id);
      return cut(file_name, JSON.stringify({ serial_number, model_number, cloud: cloud.url }));
    },
  }),
];
