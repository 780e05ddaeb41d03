import { vi } from 'vitest';
import { photoCopies } from '@/platform/photos/photoEditor';

/** Sends photos unchanged, because Node can't draw. Returns the mock, so that a test can provide a drawing. */
export function mockPhotoDrawing() {
  return vi.spyOn(photoCopies, 'create').mockImplementation(async (uri) => uri);
}
