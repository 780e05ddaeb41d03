import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { getFileNameFromUrl } from '@/cloud/graphql/media/files';

/**
 * Returns the file name under which a guide is stored on the phone. Includes a hash of the web address, because the
 * guides of two appliances may have the same name in different folders.
 */
export function getGuideFileName(url: string): string {
  const name = getFileNameFromUrl(url).replace(/[^\w-]+/g, '-') || 'guide';
  return `${name}-${bytesToHex(sha256(utf8ToBytes(url))).slice(0, 12)}.pdf`;
}
