import { operation } from './operation';

interface AssetUpload {
  category: 'comments' | 'profiles';
  media_type: 'image';
  /** File name for the picture. */
  media_path: string;
  comment_id?: string;
}

export const AssetsApi = {
  /** Returns the signed address to which `uploadImage` sends the picture. */
  upload: operation<[assetUploadBody: AssetUpload], string>({
    method: 'POST',
    path: '/upload',
    auth: 'bearer',
    body: 'assetUploadBody',
  }),
};

export const ASSETS_SERVICE = { service: AssetsApi, prismaService: 'assets' } as const;
