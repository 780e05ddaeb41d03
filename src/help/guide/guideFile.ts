import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { getFileNameFromUrl } from '@/cloud/graphql/media/files';

/** Under which a guide is kept. Guides of two appliances may have the same name in two folders. */
export function getGuideFileName(url: string): string {
  const name = getFileNameFromUrl(url).replace(/[^\w-]+/g, '-') || 'guide';
  return `${name}-${bytesToHex(sha256(utf8ToBytes(url))).slice(0, 12)}.pdf`;
}
