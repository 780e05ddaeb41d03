import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

const DOUBLE_PRESS_MS = 400;

/**
 * Lies for a moment over a view that has come in the place of another. The second half of a double press on "Next" must
 * not press what stands there now, as "Start".
 */
export function DoublePressShield() {
  const [isUp, setUp] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setUp(false), DOUBLE_PRESS_MS);
    return () => clearTimeout(timer);
  }, []);
  return isUp && <View style={StyleSheet.absoluteFill} />;
}
