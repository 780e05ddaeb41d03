import type { CameraViewProps } from 'expo-camera';
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test, vi } from 'vitest';
import { CameraPreview } from './index.tsx';

/** As an iPhone's camera, which otherwise holds its photos as the app stands. */
const camera = vi.hoisted(() => ({ followsPhone: false }));
vi.mock('expo-camera', () => ({
  CameraView({ responsiveOrientationWhenOrientationLocked = false }: CameraViewProps) {
    camera.followsPhone = responsiveOrientationWhenOrientationLocked;
    return null;
  },
}));

test('a photo taken with the phone held sideways lies as people see it', () => {
  renderToStaticMarkup(
    createElement(CameraPreview, { ref: null, position: 'back', flash: 'off', onMissing() {} }),
  );
  expect(camera.followsPhone).toBe(true);
});
