import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { config } from '@/base/config';
import { readPhoneWorld } from '@/platform/phoneWorld';
import type { CameraPreviewView } from './types';

/** The sides of a photo, in pixels. */
const LONG = 1600;
const SHORT = 1200;

async function loadScene(address: string | undefined): Promise<HTMLImageElement> {
  if (!address) throw new Error('No camera there');
  const scene = new Image();
  scene.crossOrigin = 'anonymous';
  scene.src = new URL(address, config.PHONE_WORLD_URL.replace(/^ws/, 'http')).href;
  await scene.decode();
  return scene;
}

/** The photo is as high or as wide as the window, which is how the phone is held. */
function expose(film: HTMLCanvasElement, scene: HTMLImageElement): void {
  const isPortrait = window.innerHeight >= window.innerWidth;
  film.width = isPortrait ? SHORT : LONG;
  film.height = isPortrait ? LONG : SHORT;
  const scale = Math.max(film.width / scene.naturalWidth, film.height / scene.naturalHeight);
  const [width, height] = [scene.naturalWidth * scale, scene.naturalHeight * scale];
  film
    .getContext('2d')
    ?.drawImage(scene, (film.width - width) / 2, (film.height - height) / 2, width, height);
}

/** A browser sees what the phone's world shows its cameras. */
export const CameraPreview: CameraPreviewView = ({ ref, position, onMissing }) => {
  const film = useRef<HTMLCanvasElement>(null);
  const isExposed = useRef(false);
  const tellMissing = useEffectEvent(onMissing);

  useEffect(() => {
    let isCurrent = true;
    const open = async () => {
      const scene = await loadScene((await readPhoneWorld('camera'))?.[position]);
      if (!isCurrent || !film.current) return;
      expose(film.current, scene);
      isExposed.current = true;
    };
    open().catch(() => isCurrent && tellMissing());
    return () => {
      isCurrent = false;
      isExposed.current = false;
    };
  }, [position]);

  useImperativeHandle(
    ref,
    () => ({
      async takePhoto() {
        const canvas = isExposed.current && film.current;
        if (!canvas) throw new Error('The camera isn’t ready');
        const { width, height } = canvas;
        const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));
        if (!file) throw new Error('The photo could not be kept');
        return { uri: URL.createObjectURL(file), width, height };
      },
    }),
    [],
  );

  return (
    <canvas ref={film} style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }} />
  );
};
