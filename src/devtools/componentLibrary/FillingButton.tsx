import { useEffect } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { Button } from '@/ui/design/controls/Button';

/** Shows a button that fills up with the progress of a download. */
export default function FillingButton() {
  const percentage = useSharedValue(0);
  useEffect(() => {
    percentage.value = withTiming(60, { duration: 1000 });
  }, [percentage]);
  return (
    <Button variant="primary" loadingPercentage={percentage}>
      Filling
    </Button>
  );
}
