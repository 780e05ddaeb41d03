import type { PromiseError } from '@/base/errors';
import type { UploadState } from './types';

export const uploadingState: UploadState = { loading: true, data: undefined, error: null };
export const createUploadedState = (url: string): UploadState => ({ loading: false, data: url, error: null });
export const createUploadFailedState = (error: PromiseError): UploadState => ({
  loading: false,
  data: undefined,
  error,
});
