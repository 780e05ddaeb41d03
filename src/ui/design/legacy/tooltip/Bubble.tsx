import { type RefObject, Suspense, useEffect, useState } from 'react';
import { View, type ViewInstance } from 'react-native';
import { appFrame } from '@/platform/appFrame';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { lazyView } from '@/ui/design/controls/lazyView';
import type { Measurements } from '@/ui/design/controls/useMeasure';
import type { TipProps } from './Tip';

/** Loaded separately, because it needs the animation library. */
const TipContainer = lazyView(() => import('./TipContainer'));

const FOLLOW_MS = 100;
/**
 * Time until the page has its final layout, in ms. The user can't scroll below a hint, so the target rarely moves after
 * that, and its position is checked less often.
 */
const FINAL_LAYOUT_MS = 5000;
const SLOW_FOLLOW_MS = 2000;

interface Props extends TipProps {
  target: RefObject<ViewInstance | null>;
}

/**
 * A speech bubble that points at its target. It is above the whole screen or dialog, because a container around the
 * target could cut it off.
 */
export const Bubble = (props: Props) => (
  <Overlay>
    <FollowingBubble {...props} />
  </Overlay>
);

/** Checks the position of the target regularly and moves the bubble with it. */
function FollowingBubble({ target, ...tip }: Props) {
  const [place, setPlace] = useState<Measurements>();
  useEffect(() => {
    let checkCount = 0;
    let timer: ReturnType<typeof setTimeout>;
    function follow() {
      updatePlace();
      checkCount += 1;
      timer = setTimeout(follow, checkCount * FOLLOW_MS < FINAL_LAYOUT_MS ? FOLLOW_MS : SLOW_FOLLOW_MS);
    }
    function updatePlace() {
      const rect = target.current?.getBoundingClientRect();
      if (!rect) return;
      const { width: w, height: h, left, top: py } = rect;
      const next = { w, h, px: left - appFrame.getLeft(), py };
      setPlace((last) => (JSON.stringify(last) === JSON.stringify(next) ? last : next));
    }
    follow();
    return () => clearTimeout(timer);
  }, [target]);
  return (
    place && (
      <View style={{ position: 'absolute', top: place.py, left: place.px, pointerEvents: 'box-none' }}>
        <Suspense>
          <TipContainer {...tip} wrapperMeasurements={place} />
        </Suspense>
      </View>
    )
  );
}
