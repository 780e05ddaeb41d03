import { useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ButtonRectangular } from '@/ui/shared/buttons/ButtonRectangular';

interface Props {
  keepWarm: boolean;
  onPress: () => void;
}

/** Switches whether the food is kept warm. Where there is no room for the state, the colour alone tells it. */
export function KeepWarmButton({ keepWarm, onPress }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'timesTempsToafResults' });
  const styles = useStyles();
  const [width, setWidth] = useState(0);
  const [fullWidth, setFullWidth] = useState(0);
  const isNarrow = width > 0 && fullWidth > width;

  const title = t('resultCardKeepWarm');
  const state = t(keepWarm ? 'resultCardKeepWarmOn' : 'resultCardKeepWarmOff');
  const measure = (set: (width: number) => void) => (event: LayoutChangeEvent) =>
    set(Math.ceil(event.nativeEvent.layout.width));
  return (
    <View style={styles.room} onLayout={measure(setWidth)}>
      <View aria-hidden={true} importantForAccessibility="no-hide-descendants" style={styles.hidden}>
        <View onLayout={measure(setFullWidth)}>
          <ButtonRectangular title={title} rightText={state} />
        </View>
      </View>
      <ButtonRectangular
        title={title}
        rightText={isNarrow ? undefined : state}
        variant={keepWarm ? 'primaryHighlighted' : 'default'}
        isOn={keepWarm}
        onPress={onPress}
      />
    </View>
  );
}

/** More than any text needs, so that it stands in one line. */
const AMPLE_WIDTH = 2000;

const useStyles = makeStyles(() => ({
  room: { flex: 1, overflow: 'hidden' },
  hidden: {
    position: 'absolute',
    width: AMPLE_WIDTH,
    flexDirection: 'row',
    opacity: 0,
    pointerEvents: 'none',
  },
}));
