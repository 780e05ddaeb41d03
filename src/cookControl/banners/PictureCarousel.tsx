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

/** Pictures that go by from below, one at a time, without end. */
export function PictureCarousel({ pictures, width, height }: Props) {
  const [first] = pictures;
  const isMotionReduced = useReduceMotion();
  // Phones would draw each frame of it, also on a page that nobody sees.
  const isInFront = useInFront();
  const isStill = isMotionReduced || !isInFront || pictures.length < 2;
  const shown = isStill || first === undefined ? pictures.slice(0, 1) : [...pictures, first];
  return (
    <View aria-hidden={true} style={{ width, height, overflow: 'hidden' }}>
      <Animated.View
        style={
          !isStill && {
            animationName: getFilm(pictures.length, height),
            animationDuration: pictures.length * (REST_MS + MOVE_MS),
            animationIterationCount: 'infinite',
            animationTimingFunction: 'ease-in-out',
          }
        }
      >
        {shown.map((picture, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the first picture stands at both ends
          <StyledImage key={index} source={picture} width={width} height={height} resizeMode="contain" />
        ))}
      </Animated.View>
    </View>
  );
}

/** Each picture rests and then makes room for the next; the last one is the first again. */
function getFilm(count: number, height: number) {
  const at = (index: number) => ({ transform: [{ translateY: -index * height }] });
  const share = 100 / count;
  const restShare = (share * REST_MS) / (REST_MS + MOVE_MS);
  const frames = Array.from({ length: count }, (_, index) => [
    [`${index * share}%`, at(index)],
    [`${index * share + restShare}%`, at(index)],
  ]);
  return Object.fromEntries([...frames.flat(), ['100%', at(count)]]);
}
