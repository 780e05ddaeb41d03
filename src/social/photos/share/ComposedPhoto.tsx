/*
 * Draws a photo and the cook's overlay in one view, and captures that view as a JPG file once both
 * the photo and the logo have reported that they are displayed. The result goes to the Camera
 * slice as `capturedImageSource`, from where it can be shared.
 */
import { useRef, useState } from 'react';
import { View, type ViewInstance } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import { systemLog } from '@/base/log';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { capturedImageSourceSelector, imageSourceSelector } from '@/state/camera/selectors';
import type { PhotoSource } from '@/state/camera/types';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { CookOverlay } from './CookOverlay';
import type { CookInfo } from './cookInfo';

/** Shows a photo with information about the cook on top, and stores both as a single picture. */
export function ComposedPhoto({ photo, info }: { photo: PhotoSource; info: CookInfo }) {
  const styles = useStyles();
  const { setCameraState } = useSliceActions('Camera');
  const area = useRef<ViewInstance>(null);
  const [fileName] = useState(() => `torvel_cook_${Date.now()}`);
  // A set counts repeated reports of the same image once, and a ref keeps it between renders
  // without causing one.
  const shown = useRef(new Set<'photo' | 'logo'>());

  async function compose() {
    // Reads the store at the time of the call, because a value from the render would miss changes
    // made during the capture.
    const isDone = () => !!capturedImageSourceSelector(getStore().getState());
    if (isDone()) return;
    try {
      const uri = await captureRef(area, { fileName, format: 'jpg', quality: 0.9 });
      // Drop the picture if the user has left or has chosen another photo meanwhile.
      if (isDone() || imageSourceSelector(getStore().getState()) !== photo) return;
      // Keeps the other properties of the photo and replaces only its address.
      setCameraState({ capturedImageSource: { ...photo, uri } });
    } catch (error) {
      systemLog.error('on capture error', error);
    }
  }
  function see(part: 'photo' | 'logo') {
    shown.current.add(part);
    if (shown.current.size === 2) compose();
  }

  return (
    <View ref={area} collapsable={false} style={styles.area}>
      <StyledImage source={photo.uri} style={styles.photo} onDisplay={() => see('photo')} />
      <CookOverlay info={info} onLogo={() => see('logo')} />
    </View>
  );
}

const useStyles = makeStyles(() => ({
  area: { flex: 1, overflow: 'hidden' },
  photo: { flex: 1 },
}));
