/** Colours in the corners of a displayed photo: top left, top right, bottom left, bottom right. */
export const cornerColors = ['red', 'lime', 'blue', 'white'] as const;

/**
 * For each orientation that a photo's file can contain, the canvas transformation of an upright photo. Cameras store
 * the orientation in which they were held.
 */
const marks: Record<number, [number, number, number, number]> = {
  1: [1, 0, 0, 1],
  2: [-1, 0, 0, 1],
  3: [-1, 0, 0, -1],
  4: [1, 0, 0, -1],
  5: [0, 1, 1, 0],
  6: [0, -1, 1, 0],
  7: [0, -1, -1, 0],
  8: [0, 1, -1, 0],
};
export const orientations = Object.keys(marks).map(Number);

/** Returns a file header that only contains the orientation. */
const writeMark = (mark: number) =>
  new Uint8Array([
    ...[0xff, 0xe1, 0, 34, ...new TextEncoder().encode('Exif\0\0MM'), 0, 42, 0, 0, 0, 8],
    ...[0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, mark, 0, 0, 0, 0, 0, 0],
  ]);

/** Creates a small photo with four coloured corners, stored in this orientation, and returns its address. */
export async function makePhoto(orientation = 1, width = 160, height = 120): Promise<string> {
  const [a, b, c, d] = marks[orientation] ?? [1, 0, 0, 1];
  const canvas = document.createElement('canvas');
  const isOnSide = orientation > 4;
  canvas.width = isOnSide ? height : width;
  canvas.height = isOnSide ? width : height;
  const context = canvas.getContext('2d');
  if (!context) throw new Error('No canvas');
  context.setTransform(a, b, c, d, canvas.width / 2, canvas.height / 2);
  cornerColors.forEach((color, index) => {
    context.fillStyle = color;
    context.fillRect(index % 2 ? 0 : -width / 2, index > 1 ? 0 : -height / 2, width / 2, height / 2);
  });
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 1));
  if (!file) throw new Error('No photo');
  return URL.createObjectURL(
    new Blob([file.slice(0, 2), writeMark(orientation), file.slice(2)], { type: 'image/jpeg' }),
  );
}

const shades: Record<string, string> = { '100': 'red', '010': 'lime', '001': 'blue', '111': 'white' };

/** Reads the size and the corners of a photo as it is displayed. */
export async function readPhoto(address = ''): Promise<{ size: number[]; corners: (string | undefined)[] }> {
  const photo = await createImageBitmap(await (await fetch(address)).blob());
  const { width, height } = photo;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  context?.drawImage(photo, 0, 0);
  const colors = [0, 1, 2, 3].map((index) => {
    const [x, y] = [width * (index % 2 ? 0.9 : 0.1), height * (index > 1 ? 0.9 : 0.1)];
    const pixel = context?.getImageData(Math.floor(x), Math.floor(y), 1, 1).data ?? [];
    return shades[
      [...pixel]
        .slice(0, 3)
        .map((part) => Number(part > 127))
        .join('')
    ];
  });
  return { size: [width, height], corners: colors };
}
