import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

/**
 * Maximum size of an edited photo, in pixels. Larger photos are reduced to save memory. They are still large enough to
 * crop them.
 */
const LARGEST = { maxWidth: 2048, maxHeight: 2048 };

export interface Size {
  width: number;
  height: number;
}

export interface Rectangle extends Size {
  originX: number;
  originY: number;
}

/** Returns the size in pixels of the upright photo, as the editor reads it. */
export async function getPhotoSize(uri: string): Promise<Size> {
  const context = ImageManipulator.manipulate(uri, LARGEST);
  try {
    const image = await context.renderAsync();
    const { width, height } = image;
    image.release();
    return { width, height };
  } finally {
    context.release();
  }
}

interface Cut {
  uri: string;
  /** Part of the photo to keep, in the pixels that `getPhotoSize` returns. */
  rectangle: Rectangle;
  /** Clockwise rotation of the cropped photo. */
  degrees: number;
  /** Size of the result, in pixels. */
  size: Size;
}

type Context = ReturnType<typeof ImageManipulator.manipulate>;

/** Writes a photo to a new JPEG file, and returns the address of the file. */
async function savePhoto(uri: string, edit?: (context: Context) => void): Promise<string> {
  const context = ImageManipulator.manipulate(uri, LARGEST);
  try {
    edit?.(context);
    const image = await context.renderAsync();
    const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 });
    image.release();
    return saved.uri;
  } finally {
    context.release();
  }
}

export const cutPhoto = ({ uri, rectangle, degrees, size }: Cut): Promise<string> =>
  savePhoto(uri, (context) => {
    context.crop(rectangle);
    if (degrees) context.rotate(degrees);
    context.resize(size);
  });

export const photoCopies = {
  /** Copies a photo without the data that phones add to it, for example where it was taken. */
  create: (uri: string): Promise<string> => savePhoto(uri),
};
