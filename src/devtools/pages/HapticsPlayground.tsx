import { memo } from 'react';
import { View } from 'react-native';
import { type HapticFeedbackType, trigger } from '@/platform/haptics';
import { Button } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeveloperPage } from './DeveloperPage';

/** Rows of buttons, keyed by the title of their section. Each button's text is mapped to its haptic pattern. */
const sections: Readonly<Record<string, readonly Readonly<Record<string, HapticFeedbackType>>[]>> = {
  'Impact Haptics': [
    { Light: 'ImpactLight', Medium: 'ImpactMedium', Heavy: 'ImpactHeavy' },
    { Rigid: 'ImpactRigid', Soft: 'ImpactSoft' },
  ],
  'Notification Haptics': [
    { Success: 'NotificationSuccess', Error: 'NotificationError', Warning: 'NotificationWarning' },
  ],
  Selection: [{ Selection: 'Selection' }],
  'Context-Specific': [
    { 'Toggle On': 'ToggleOn', 'Toggle Off': 'ToggleOff' },
    { 'Drag Start': 'DragStart', 'Gesture End': 'GestureEnd' },
    { 'Slider Tick': 'SliderTick' },
  ],
  'Trigger Method': [{ Light: 'ImpactLight', Success: 'NotificationSuccess', 'Toggle On': 'ToggleOn' }],
};

/** Has a button for each haptic pattern of a phone. */
const HapticsPlayground = memo(function HapticsPlayground() {
  const styles = useStyles();
  return (
    <DeveloperPage title="Haptics Playground">
      {Object.entries(sections).map(([title, rows]) => (
        <View key={title} style={styles.section}>
          <Typography role="heading" aria-level={2} variant="h3">
            {title}
          </Typography>
          {rows.map((row) => (
            <View key={Object.keys(row).join()} style={styles.row}>
              {Object.entries(row).map(([label, type]) => (
                <Button key={label} variant="secondary" style={styles.button} onPress={() => trigger(type)}>
                  {label}
                </Button>
              ))}
            </View>
          ))}
        </View>
      ))}
    </DeveloperPage>
  );
});
export default HapticsPlayground;

const useStyles = makeStyles(({ spacing }) => ({
  section: { gap: spacing.s, marginBottom: spacing.l },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.s },
  button: { flexGrow: 1 },
}));
