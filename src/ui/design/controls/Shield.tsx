import { StyleSheet, View } from 'react-native';

/** Takes the presses on whatever it lies over. */
export const Shield = () => <View style={styles.shield} />;

const styles = StyleSheet.create({
  // Nobody sees the colour. On phones a view without one isn't there, and takes no touch.
  shield: { ...StyleSheet.absoluteFill, backgroundColor: '#00000002' },
});
