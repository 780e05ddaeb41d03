import type { CameraViewProps } from 'expo-camera';
import type * as React from 'react';
import { expect, test, vi } from 'vitest';
import { CameraPreview } from './index.tsx';
import type { CameraHandle } from './types.ts';

vi.mock('expo-camera', () => ({ CameraView: 'CameraView' }));
// Replaces React's hooks, so that the test can call the component once without rendering it.
vi.mock('react', async (importOriginal) => ({
  ...(await importOriginal<typeof React>()),
  useRef: (current: unknown) => ({ current }),
  useImperativeHandle(ref: { current: unknown }, create: () => unknown) {
    ref.current = create();
  },
}));

type Native = { props: CameraViewProps & { ref: { current: unknown } } };

function openCamera() {
  const ref: { current: CameraHandle | null } = { current: null };
  const { props } = CameraPreview({ ref, position: 'back', flash: 'off', onMissing() {} }) as Native;
  const photo = { uri: 'file:///steak.jpg', width: 3, height: 4 };
  let isOpen = false;
  // Simulates Android's camera, which never responds to a request that comes too early.
  props.ref.current = { takePictureAsync: () => (isOpen ? Promise.resolve(photo) : new Promise(() => {})) };
  const open = () => {
    isOpen = true;
    props.onCameraReady?.();
  };
  return { props, open, takePhoto: async () => ref.current?.takePhoto() };
}

test('a photo taken with the phone held sideways is upright', () => {
  // Without this property, an iPhone gives photos the orientation of the app.
  expect(openCamera().props.responsiveOrientationWhenOrientationLocked).toBe(true);
});

test('a photo requested before the camera is ready fails, and the next one succeeds', async () => {
  const { open, takePhoto } = openCamera();
  await expect(takePhoto()).rejects.toThrow('ready');
  open();
  expect(await takePhoto()).toMatchObject({ uri: 'file:///steak.jpg' });
});
