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

type Context = ReturnType<typeof ImageManipulator.manipulate>;

/** Draws a photo and answers the address of the new JPEG file. */
async function redraw(uri: string, edit?: (context: Context) => void): Promise<string> {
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
  redraw(uri, (context) => {
    context.crop(rectangle);
    if (degrees) context.rotate(degrees);
    context.resize(size);
  });

export const photoCopies = {
  /** Without what phones write into a photo beside the picture, as where it was taken. */
  draw: (uri: string): Promise<string> => redraw(uri),
};
