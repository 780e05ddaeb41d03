import { randomNumber, randomText } from '@/base/randomIds';
import type { ProtocolVersion, RequestId } from './types';

export function getRequestId(version: 'v3'): string;
export function getRequestId(version?: 'v1' | 'v2'): number;
export function getRequestId(version?: ProtocolVersion): RequestId;
export function getRequestId(version?: ProtocolVersion): RequestId {
  return version === 'v3' ? randomText(16) : randomNumber();
}
