import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { config } from '@/base/config';
import { getSimulatorValue } from '@/platform/phoneWorld';
import type { CameraPreviewView } from './types';

/** Length of a photo's longer and shorter side, in pixels. */
const LONG = 1600;
const SHORT = 1200;

async function loadScene(address: string | undefined): Promise<HTMLImageElement> {
  if (!address) throw new Error('There is no such camera');
  const scene = new Image();
  scene.crossOrigin = 'anonymous';
  scene.src = new URL(address, config.PHONE_WORLD_URL.replace(/^ws/, 'http')).href;
  await scene.decode();
  return scene;
}

/** Draws the scene as a photo. The photo is in portrait or landscape format, like the window. */
function drawScene(canvas: HTMLCanvasElement, scene: HTMLImageElement): void {
  const isPortrait = window.innerHeight >= window.innerWidth;
  canvas.width = isPortrait ? SHORT : LONG;
  canvas.height = isPortrait ? LONG : SHORT;
  const scale = Math.max(canvas.width / scene.naturalWidth, canvas.height / scene.naturalHeight);
  const [width, height] = [scene.naturalWidth * scale, scene.naturalHeight * scale];
  canvas
    .getContext('2d')
    ?.drawImage(scene, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
}

/** Shows the picture that the simulator provides for this camera. */
export const CameraPreview: CameraPreviewView = ({ ref, position, onMissing }) => {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const isDrawn = useRef(false);
  const reportMissing = useEffectEvent(onMissing);

  useEffect(() => {
    let isCurrent = true;
    const open = async () => {
      const scene = await loadScene((await getSimulatorValue('camera'))?.[position]);
      if (!isCurrent || !canvasRef.current) return;
      drawScene(canvasRef.current, scene);
      isDrawn.current = true;
    };
    open().catch(() => isCurrent && reportMissing());
    return () => {
      isCurrent = false;
      isDrawn.current = false;
    };
  }, [position]);

  useImperativeHandle(
    ref,
    () => ({
      async takePhoto() {
        const canvas = isDrawn.current && canvasRef.current;
        if (!canvas) throw new Error('The camera isn’t ready');
        const { width, height } = canvas;
        const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));
        if (!file) throw new Error('Failed to save the photo');
        return { uri: URL.createObjectURL(file), width, height };
      },
    }),
    [],
  );

  return (
    <canvas
      ref={canvasRef}
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
};
