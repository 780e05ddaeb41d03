/*
 * Imitates signed uploads and the pictures that come from them. A signed-in caller first asks for
 * an upload address, which records a permission under a random signature. A PUT to that address
 * stores the picture, and later GET requests read it back. The photo's path is the key that links
 * these steps, so they must all build it in the same form.
 */
import { randomUUID } from 'node:crypto';
import { extname } from 'node:path';
import type { Cloud } from '../cloud.ts';
import { HttpError, type HttpRequest, type HttpResponse } from '../frame/http.ts';
import { route } from '../frame/rest.ts';

const SIGNATURE_LIFE_MS = 15 * 60_000;

interface Permission {
  path: string;
  expires: number;
}

interface Photo {
  version: string;
  /** The picture in Base64. */
  bytes: string;
}

const permissionsOf = (cloud: Cloud) => cloud.store.records<Permission>('upload permissions');
const photosOf = (cloud: Cloud) => cloud.store.records<Photo>('photos');

const types: Record<string, string> = { '.png': 'image/png', '.webp': 'image/webp', '.heic': 'image/heic' };

export const assets = [
  route({
    method: 'POST',
    path: '/upload',
    auth: 'bearer',
    body: {
      category: ['comments', 'profiles'],
      media_type: ['image'],
      media_path: 'text',
      comment_id: 'text?',
    },
    handle({ body: { category, media_path, comment_id } }, cloud) {
      const isNamed = /^[\w.-]+$/.test(media_path) && /^[\w-]*$/.test(comment_id ?? '');
      // A comment id is required for comments and refused for profiles. Neither name can contain a
      // slash, so a caller can't add path segments.
      if (!isNamed || (category === 'comments') !== Boolean(comment_id)) {
        throw new HttpError(400, 'BadRequest', 'The file name or the comment id is invalid');
      }
      // The empty first part produces the leading slash, so the filter drops undefined and not
      // every falsy part. A profile picture a.png becomes /profiles/images/a.png.
      const path = ['', category, 'images', comment_id, media_path]
        .filter((part) => part !== undefined)
        .join('/');
      const signature = randomUUID();
      permissionsOf(cloud).put(signature, { path, expires: cloud.now() + SIGNATURE_LIFE_MS });
      return `${cloud.url}/photo-storage${path}?signature=${signature}`;
    },
  }),
];

/** Stores an uploaded picture if the request's URL was signed for this upload. */
export function answerPhotoStorage(request: HttpRequest, path: string, cloud: Cloud): HttpResponse {
  const permission = permissionsOf(cloud).get(request.url.searchParams.get('signature') ?? '');
  // An unknown signature yields undefined, which differs from every path, so the expiry is read
  // only if there is a permission. At the exact moment of expiry the permission is already void.
  if (request.method !== 'PUT' || permission?.path !== path || permission.expires <= cloud.now()) {
    throw new HttpError(403, 'AccessDenied', 'The URL is not signed for this upload');
  }
  if (request.headers.authorization) {
    throw new HttpError(400, 'InvalidArgument', 'A signed URL must be used without an Authorization header');
  }
  const version = randomUUID();
  photosOf(cloud).put(path, { version, bytes: request.body.toString('base64') });
  return { status: 200, headers: { 'x-amz-version-id': version }, body: '' };
}

/** Serves uploaded pictures. The path may contain a size before the file name, which is ignored. */
export const answerPhoto =
  (category: string) =>
  (request: HttpRequest, path: string, cloud: Cloud): HttpResponse => {
    const photos = photosOf(cloud);
    // The exact path goes first because a comment id can consist of digits, just like a size. Only
    // if that finds nothing is /images/200/a.png looked up as /images/a.png.
    const photo =
      photos.get(`/${category}${path}`) ?? photos.get(`/${category}${path.replace(/\/\d+(\/[^/]+)$/, '$1')}`);
    if (request.method !== 'GET' || !photo) throw new HttpError(404, 'NotFound');
    const type = types[extname(path).toLowerCase()] ?? 'image/jpeg';
    return { status: 200, headers: { 'Content-Type': type }, body: Buffer.from(photo.bytes, 'base64') };
  };
