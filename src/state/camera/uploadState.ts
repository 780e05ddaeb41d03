import type { PromiseError } from '@/base/errors';
import type { UploadState } from './types';

export const uploading: UploadState = { loading: true, data: undefined, error: null };
export const uploaded = (url: string): UploadState => ({ loading: false, data: url, error: null });
export const uploadFailed = (error: PromiseError): UploadState => ({
  loading: false,
  data: undefined,
  error,
});
