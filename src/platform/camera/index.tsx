import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { CameraPreviewView } from './types';

/**
 * JPEG quality of the photos, from 0 to 1. Photos are sent over the phone's network, and a higher quality makes no
 * visible difference.
 */
const QUALITY = 0.7;

export const CameraPreview: CameraPreviewView = ({ ref, position, flash, onMissing }) => {
  const view = useRef<CameraView>(null);
  const isReady = useRef(false);
  useImperativeHandle(
    ref,
    () => ({
      async takePhoto() {
        // Fail if the camera isn't ready, because Android's camera would then never respond.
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
      // Turn photos with the phone, although the app itself stays in portrait orientation.
      responsiveOrientationWhenOrientationLocked={true}
      onCameraReady={() => {
        isReady.current = true;
      }}
      onMountError={onMissing}
      style={StyleSheet.absoluteFill}
    />
  );
};
