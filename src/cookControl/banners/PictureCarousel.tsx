import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useInFront } from '@/ui/design/controls/useInFront';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';

const REST_MS = 1000;
const MOVE_MS = 1000;

interface Props {
  pictures: readonly number[];
  width: number;
  height: number;
}

/** Shows pictures one at a time, in an endless loop. Each moves in from below. */
export function PictureCarousel({ pictures, width, height }: Props) {
  const [first] = pictures;
  const isMotionReduced = useReduceMotion();
  // Stop the animation while another page covers it: phones would still render each frame.
  const isInFront = useInFront();
  const isStatic = isMotionReduced || !isInFront || pictures.length < 2;
  const shown = isStatic || first === undefined ? pictures.slice(0, 1) : [...pictures, first];
  return (
    <View aria-hidden={true} style={{ width, height, overflow: 'hidden' }}>
      <Animated.View
        style={
          !isStatic && {
            animationName: getCarouselFrames(pictures.length, height),
            animationDuration: pictures.length * (REST_MS + MOVE_MS),
            animationIterationCount: 'infinite',
            animationTimingFunction: 'ease-in-out',
          }
        }
      >
        {shown.map((picture, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the first picture is shown at both ends, so it can’t be a key
          <StyledImage key={index} source={picture} width={width} height={height} resizeMode="contain" />
        ))}
      </Animated.View>
    </View>
  );
}

/**
 * Returns the keyframes: each picture rests, then moves up to show the next. The last frame shows the first picture
 * again.
 */
function getCarouselFrames(count: number, height: number) {
  const at = (index: number) => ({ transform: [{ translateY: -index * height }] });
  const share = 100 / count;
  const restShare = (share * REST_MS) / (REST_MS + MOVE_MS);
  const frames = Array.from({ length: count }, (_, index) => [
    [`${index * share}%`, at(index)],
    [`${index * share + restShare}%`, at(index)],
  ]);
  return Object.fromEntries([...frames.flat(), ['100%', at(count)]]);
}
