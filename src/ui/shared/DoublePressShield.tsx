import { StyleSheet, View } from 'react-native';
import { useIsNew } from '@/ui/design/controls/useIsNew';

/**
 * Lies for a moment over a view that has come in the place of another. The second half of a double press on "Next" must
 * not press what stands there now, as "Start".
 */
export const DoublePressShield = () => useIsNew() && <View style={StyleSheet.absoluteFill} />;
