import { useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ButtonRectangular } from '@/ui/shared/buttons/ButtonRectangular';

interface Props {
  keepWarm: boolean;
  onPress: () => void;
}

/**
 * Button that switches "keep warm" on and off. If there is no room for the text "on" or "off", only the colour shows
 * the state.
 */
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

/** Wider than any text, so that the text is measured on one line. */
const AMPLE_WIDTH = 2000;

const useStyles = makeStyles(() => ({
  // Takes nearly all the width that is left in the row.
  room: { flexGrow: 1000, flexShrink: 1, overflow: 'hidden' },
  hidden: {
    position: 'absolute',
    width: AMPLE_WIDTH,
    flexDirection: 'row',
    opacity: 0,
    pointerEvents: 'none',
  },
}));
