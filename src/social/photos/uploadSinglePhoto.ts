import { call, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getUploadPictureCloudfrontUrl } from '@/cloud/graphql/media/images';
import { ASSETS_SERVICE } from '@/cloud/rest/assets';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { uploadImage } from '@/cloud/rest/uploadImage';
import type { PhotoUpload } from '@/state/camera/types';

function* getSignedUrl({ category, mediaType, uploadMediaPath, commentId }: PhotoUpload) {
  try {
    return yield* fetchApi({
      ...ASSETS_SERVICE,
      functionName: 'upload',
      functionParams: [
        { category, media_type: mediaType, media_path: uploadMediaPath, comment_id: commentId },
      ],
    });
  } catch (error) {
    workerLog.error('Error getting signed url: ', error);
    throw error;
  }
}

/** Uploads a photo to the cloud, and returns its public address. */
export function* uploadSinglePhoto(photo: PhotoUpload): SagaGenerator<string | undefined> {
  try {
    const url = yield* getSignedUrl(photo);
    const answer = yield* call(uploadImage, { imagePath: photo.localMediaPath, url });
    // Treat a refusal as an error. The storage only reports it by the status, and the photo's address wouldn't work.
    if (!answer.ok) throw Errors.RequestFailed({ message: `Photo storage answered ${answer.status}` });
    return getUploadPictureCloudfrontUrl({ ...photo, versionId: answer.headers.get('x-amz-version-id') });
  } catch (error) {
    workerLog.error('Error when uploading single photo: ', error);
    throw error;
  }
}
