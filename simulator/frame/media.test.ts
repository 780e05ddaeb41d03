/*
 * Calls the media handler directly, without a server, and checks the status, headers and bytes of
 * its answers. Videos are compared by size and by range, drawings by the first bytes of their
 * format.
 */
import { expect, test } from 'vitest';
import { answerMedia } from './media.ts';

const requestMedia = (path: string, range?: string) =>
  answerMedia(
    { method: 'GET', url: new URL('http://cloud'), headers: { range }, body: Buffer.alloc(0) },
    path,
  );

test('videos have two sizes, and can be loaded whole or in ranges', async () => {
  const [small, large] = await Promise.all(
    [480, 720].map((size) => requestMedia(`/films/${size}/beef-stew.mp4`)),
  );
  expect(small?.body.length).toBeLessThan(large?.body.length ?? 0);
  // A path without a size gives the 720 version.
  expect((await requestMedia('/films/beef-stew.mp4')).body).toEqual(large?.body);
  await expect(requestMedia('/films/1080/beef-stew.mp4')).rejects.toMatchObject({ status: 404 });

  const length = large?.body.length ?? 0;
  const piece = (range: string) => requestMedia('/films/720/beef-stew.mp4', range);
  // Both ends of a range are inclusive, so 0-1 means two bytes.
  expect(await piece('bytes=0-1')).toMatchObject({
    status: 206,
    headers: { 'Content-Range': `bytes 0-1/${length}` },
    body: large?.body.slice(0, 2),
  });
  expect((await piece('bytes=10-')).body).toHaveLength(length - 10);
  // The last byte is at length - 1, so a range from length on can't be satisfied.
  expect(await piece(`bytes=${length}-`)).toMatchObject({ status: 416 });
});

test.each([
  ['png', 'image/png', '\x89PNG'],
  ['jpg', 'image/jpeg', '\xff\xd8'],
  ['webp', 'image/webp', 'RIFF'],
  ['svg', 'image/svg+xml', '<svg'],
])('a drawing is served in the format of its extension: %s', async (extension, type, begin) => {
  const { headers, body } = await requestMedia(`/720/beef-stew.${extension}`);
  expect(headers).toMatchObject({ 'Content-Type': type });
  // Latin-1 turns each byte into one character, so binary signatures can be compared as strings.
  expect(Buffer.from(body).toString('latin1').slice(0, begin.length)).toBe(begin);
});
