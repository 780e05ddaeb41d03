import { useRef, useState } from 'react';
import { type GestureResponderEvent, useWindowDimensions, type ViewProps } from 'react-native';
import { appFrame } from '@/platform/appFrame';
import type { Size } from '@/platform/photos/photoEditor';
import { adjustable } from '@/ui/shared/adjustable';
import { getKeyMovement, MAX_ZOOM, type Movement, movePhoto, type Point, START } from './placement';

const FRAME_SHARE = 0.8;
const ZOOM_STEPS = 6;
/** Distance in pixels that a mouse wheel must scroll to double the zoom. */
const WHEEL_DOUBLE = 400;

const CENTER: Point = { x: 0, y: 0 };
const stepZoom = (step: number) => MAX_ZOOM ** (step / ZOOM_STEPS);

interface Fingers {
  count: number;
  middle: Point;
  /** Distance between two fingers. */
  spread: number;
}

/**
 * Returns the placement of a photo in a fixed square frame in the middle of the window, and the event handlers that
 * change it.
 */
export function usePhotoPlacement(photo: Size, zoomLabel: string) {
  const { width, height } = useWindowDimensions();
  const frame = Math.round(FRAME_SHARE * Math.min(width, height));
  const [turns, setTurns] = useState(0);
  const [placement, setPlacement] = useState(START);
  const last = useRef<Fingers>(undefined);
  const apply = (movement: Movement) =>
    setPlacement((current) => movePhoto(current, movement, { photo, frame, turns }));

  function readFingers({ nativeEvent }: GestureResponderEvent): Fingers {
    const { touches } = nativeEvent;
    const [first = nativeEvent, second = first] = touches;
    const middle = {
      x: (first.pageX + second.pageX - width) / 2 - appFrame.getLeft(),
      y: (first.pageY + second.pageY - height) / 2,
    };
    const spread = Math.hypot(first.pageX - second.pageX, first.pageY - second.pageY);
    return { count: Math.min(touches.length, 2), middle, spread };
  }

  const zooming = adjustable({
    label: zoomLabel,
    now: Math.round((Math.log(placement.zoom) / Math.log(MAX_ZOOM)) * ZOOM_STEPS),
    max: ZOOM_STEPS,
    text: `${Math.round(placement.zoom * 100)} %`,
    onChange: (step) => apply({ from: CENTER, to: CENTER, growth: stepZoom(step) / placement.zoom }),
  }) as ViewProps & { onKeyDown?: (event: KeyboardEvent) => void };

  const handlers: ViewProps = {
    onStartShouldSetResponder: () => true,
    onResponderGrant(event) {
      last.current = readFingers(event);
    },
    onResponderMove(event) {
      const from = last.current;
      const to = readFingers(event);
      last.current = to;
      // Ignore the event in which a finger is added or removed. The centre between the fingers jumps then, but the
      // photo must not.
      if (!from || from.count !== to.count) return;
      const growth = from.spread && to.spread ? to.spread / from.spread : 1;
      apply({ from: from.middle, to: to.middle, growth });
    },
    ...zooming,
    // The cast is needed because only browsers support these two handlers.
    ...({
      onKeyDown(event: KeyboardEvent) {
        const movement = event.ctrlKey || event.metaKey ? undefined : getKeyMovement(event.key, frame);
        if (!movement) return zooming.onKeyDown?.(event);
        event.preventDefault();
        apply(movement);
      },
      onWheel: ({ deltaY }: WheelEvent) =>
        apply({ from: CENTER, to: CENTER, growth: 2 ** (-deltaY / WHEEL_DOUBLE) }),
    } as object),
  };

  return {
    frame,
    turns,
    placement,
    handlers,
    turn: (quarters: number) => setTurns((current) => current + quarters),
    reset() {
      setTurns(0);
      setPlacement(START);
    },
  };
}
