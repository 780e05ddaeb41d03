import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

/** Larger photos are read at this size, which is plenty for what is cut out of them, so that memory lasts. */
const LARGEST = { maxWidth: 2048, maxHeight: 2048 };

export interface Size {
  width: number;
  height: number;
}

export interface Rectangle extends Size {
  originX: number;
  originY: number;
}

/** The size in which the editor reads a photo, in pixels, upright as people see it. */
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
  /** In the pixels of `getPhotoSize`. */
  rectangle: Rectangle;
  /** By how much the piece is turned clockwise afterwards. */
  degrees: number;
  /** Of the result, in pixels. */
  size: Size;
}

/** Cuts a piece out of a photo and answers the address of a new JPEG file. */
export async function cutPhoto({ uri, rectangle, degrees, size }: Cut): Promise<string> {
  const context = ImageManipulator.manipulate(uri, LARGEST);
  try {
    context.crop(rectangle);
    if (degrees) context.rotate(degrees);
    context.resize(size);
    const image = await context.renderAsync();
    const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 });
    image.release();
    return saved.uri;
  } finally {
    context.release();
  }
}

export const photoCopies = {
  /**
   * Draws a photo anew, and answers the address of the JPEG file. What phones write into a photo beside the picture, as where
   * it was taken, stays behind.
   */
  async draw(uri: string): Promise<string> {
    const context = ImageManipulator.manipulate(uri, LARGEST);
    try {
      const image = await context.renderAsync();
      const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 });
      image.release();
      return saved.uri;
    } finally {
      context.release();
    }
  },
  /** Browsers keep a copy in memory until then. */
  letGo(uri: string): void {
    if (uri.startsWith('blob:')) URL.revokeObjectURL(uri);
  },
};
