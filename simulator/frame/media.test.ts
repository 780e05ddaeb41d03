import { expect, test } from 'vitest';
import { answerMedia } from './media.ts';

const ask = (path: string, range?: string) =>
  answerMedia(
    { method: 'GET', url: new URL('http://cloud'), headers: { range }, body: Buffer.alloc(0) },
    path,
  );

test('films come in two sizes, whole and in pieces', async () => {
  const [small, large] = await Promise.all([480, 720].map((size) => ask(`/films/${size}/beef-stew.mp4`)));
  expect(small?.body.length).toBeLessThan(large?.body.length ?? 0);
  expect((await ask('/films/beef-stew.mp4')).body).toEqual(large?.body);
  await expect(ask('/films/1080/beef-stew.mp4')).rejects.toMatchObject({ status: 404 });

  const length = large?.body.length ?? 0;
  const piece = (range: string) => ask('/films/720/beef-stew.mp4', range);
  expect(await piece('bytes=0-1')).toMatchObject({
    status: 206,
    headers: { 'Content-Range': `bytes 0-1/${length}` },
    body: large?.body.slice(0, 2),
  });
  expect((await piece('bytes=10-')).body).toHaveLength(length - 10);
  expect(await piece(`bytes=${length}-`)).toMatchObject({ status: 416 });
});

test.each([
  ['png', 'image/png', '\x89PNG'],
  ['jpg', 'image/jpeg', '\xff\xd8'],
  ['webp', 'image/webp', 'RIFF'],
  ['svg', 'image/svg+xml', '<svg'],
])('a drawing comes as the picture that its name says: %s', async (extension, type, begin) => {
  const { headers, body } = await ask(`/720/beef-stew.${extension}`);
  expect(headers).toMatchObject({ 'Content-Type': type });
  expect(Buffer.from(body).toString('latin1').slice(0, begin.length)).toBe(begin);
});
