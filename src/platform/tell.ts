import { Alert, Platform } from 'react-native';

/** Says something in the phone's own dialog. */
export function tell(title: string, message: string): void {
  if (Platform.OS === 'web') window.alert(`${title}\n\n${message}`);
  else Alert.alert(title, message);
}
