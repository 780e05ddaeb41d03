import { vi } from 'vitest';
import { photoCopies } from '@/platform/photos/photoEditor';

/** Node can't draw: photos go out as they are, unless a test says what is drawn. */
export function drawPhotosInNode() {
  return vi.spyOn(photoCopies, 'draw').mockImplementation(async (uri) => uri);
}
