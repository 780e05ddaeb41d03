import { StyleSheet, View } from 'react-native';

/** An invisible layer that blocks presses on everything below it. */
export const PressBlocker = () => <View style={styles.shield} />;

const styles = StyleSheet.create({
  // Use a practically invisible colour. On phones, a view without a background colour wouldn't block touches.
  shield: { ...StyleSheet.absoluteFill, backgroundColor: '#00000002' },
});
