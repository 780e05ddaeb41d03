import { operation } from './operation';

interface AssetUpload {
  category: 'comments' | 'profiles';
  media_type: 'image';
  /** The file name that the picture gets. */
  media_path: string;
  /** The comment that the picture belongs to. */
  comment_id?: string;
}

export const AssetsApi = {
  /** Gives the signed address to which `uploadImage` puts the picture. */
  upload: operation<[assetUploadBody: AssetUpload], string>({
    method: 'POST',
    path: '/upload',
    auth: 'bearer',
    body: 'assetUploadBody',
  }),
};

export const ASSETS_SERVICE = { service: AssetsApi, prismaService: 'assets' } as const;
