import { type RefObject, Suspense, useEffect, useState } from 'react';
import { View, type ViewInstance } from 'react-native';
import { appFrame } from '@/platform/appFrame';
import { Overlay } from '@/ui/design/controls/drawer/Overlay';
import { lazyView } from '@/ui/design/controls/lazyView';
import type { Measurements } from '@/ui/design/controls/useMeasure';
import type { TipProps } from './Tip';

/** It brings the animation library. */
const TipContainer = lazyView(() => import('./TipContainer'));

const FOLLOW_MS = 100;
/** Nobody can scroll below a hint. Once the page has taken its shape, little moves any more. */
const SETTLED_MS = 5000;
const CALM_FOLLOW_MS = 2000;

interface Props extends TipProps {
  target: RefObject<ViewInstance | null>;
}

/** A speech bubble over the whole screen or dialog: its target may stand in something that would cut it off. */
export const Bubble = (props: Props) => (
  <Overlay>
    <FollowingBubble {...props} />
  </Overlay>
);

/** Goes where its target goes. */
function FollowingBubble({ target, ...tip }: Props) {
  const [place, setPlace] = useState<Measurements>();
  useEffect(() => {
    let looks = 0;
    let timer: ReturnType<typeof setTimeout>;
    function follow() {
      look();
      looks += 1;
      timer = setTimeout(follow, looks * FOLLOW_MS < SETTLED_MS ? FOLLOW_MS : CALM_FOLLOW_MS);
    }
    function look() {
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
