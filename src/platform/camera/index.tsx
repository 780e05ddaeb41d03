import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { CameraPreviewView } from './types';

/** Photos go over the phone's network, and nobody sees more in them than this. */
const QUALITY = 0.7;

export const CameraPreview: CameraPreviewView = ({ ref, position, flash, onMissing }) => {
  const view = useRef<CameraView>(null);
  const isReady = useRef(false);
  useImperativeHandle(
    ref,
    () => ({
      async takePhoto() {
        // Android's would never answer.
        if (!isReady.current) throw new Error('The camera isn’t ready');
        const photo = await view.current?.takePictureAsync({ quality: QUALITY });
        if (!photo) throw new Error('The camera was closed');
        return photo;
      },
    }),
    [],
  );
  return (
    <CameraView
      ref={view}
      facing={position}
      flash={flash}
      // The app stands upright also when its phone doesn't; the photo shall follow the phone.
      responsiveOrientationWhenOrientationLocked={true}
      onCameraReady={() => {
        isReady.current = true;
      }}
      onMountError={onMissing}
      style={StyleSheet.absoluteFill}
    />
  );
};
