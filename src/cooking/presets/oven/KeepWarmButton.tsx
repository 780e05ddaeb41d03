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
  const hasRoom = fullWidth > 0 && fullWidth <= width;

  const title = t('resultCardKeepWarm');
  const state = t(keepWarm ? 'resultCardKeepWarmOn' : 'resultCardKeepWarmOff');
  const measure =
    (set: (width: number) => void, round = Math.floor) =>
    (event: LayoutChangeEvent) =>
      set(round(event.nativeEvent.layout.width));
  return (
    <View style={styles.room} onLayout={measure(setWidth)}>
      <View aria-hidden={true} importantForAccessibility="no-hide-descendants" style={styles.hidden}>
        <View onLayout={measure(setFullWidth, Math.ceil)}>
          <ButtonRectangular title={title} rightText={state} />
        </View>
      </View>
      <ButtonRectangular
        title={title}
        rightText={hasRoom ? state : undefined}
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
  // As wide as its title at least. Of what is left in the row it takes all but a trace.
  room: { flexGrow: 1000, flexShrink: 1, overflow: 'hidden' },
  hidden: {
    position: 'absolute',
    width: AMPLE_WIDTH,
    flexDirection: 'row',
    opacity: 0,
    pointerEvents: 'none',
  },
}));
