import {
  AndroidHaptics,
  ImpactFeedbackStyle,
  impactAsync,
  NotificationFeedbackType,
  notificationAsync,
  performAndroidHapticsAsync,
  selectionAsync,
} from 'expo-haptics';
import { Platform } from 'react-native';

// Returns a function that gives haptic feedback. It does nothing on devices that can't vibrate.

const impact = (style: ImpactFeedbackStyle) => () => impactAsync(style);
const notification = (type: NotificationFeedbackType) => () => notificationAsync(type);
/**
 * Returns a function that gives feedback for a gesture. Android has its own feedback for some gestures, and iPhones use
 * the most similar one.
 */
const gesture = (type: AndroidHaptics, elsewhere: () => Promise<void>) => () =>
  Platform.OS === 'android' ? performAndroidHapticsAsync(type) : elsewhere();

const { Light, Medium, Heavy, Rigid, Soft } = ImpactFeedbackStyle;

const feedbacks = {
  ImpactLight: impact(Light),
  ImpactMedium: impact(Medium),
  ImpactHeavy: impact(Heavy),
  ImpactRigid: impact(Rigid),
  ImpactSoft: impact(Soft),
  NotificationSuccess: notification(NotificationFeedbackType.Success),
  NotificationError: notification(NotificationFeedbackType.Error),
  NotificationWarning: notification(NotificationFeedbackType.Warning),
  Selection: selectionAsync,
  ToggleOn: gesture(AndroidHaptics.Toggle_On, impact(Medium)),
  ToggleOff: gesture(AndroidHaptics.Toggle_Off, impact(Light)),
  DragStart: gesture(AndroidHaptics.Drag_Start, impact(Light)),
  GestureEnd: gesture(AndroidHaptics.Gesture_End, impact(Soft)),
  SliderTick: gesture(AndroidHaptics.Segment_Tick, selectionAsync),
};
export type HapticFeedbackType = keyof typeof feedbacks;

const ignore = () => undefined;

export function trigger(type: HapticFeedbackType): void {
  feedbacks[type]().catch(ignore);
}

export const impactLight = () => trigger('ImpactLight');
export const impactMedium = () => trigger('ImpactMedium');
export const notificationSuccess = () => trigger('NotificationSuccess');
export const notificationError = () => trigger('NotificationError');
/** Gives haptic feedback when a selection moves by one step. */
export const selectionTick = () => trigger('Selection');
