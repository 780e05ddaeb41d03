import { Alert, Platform } from 'react-native';

/** Says something in the phone's own dialog. */
export function tell(title: string, message: string): void {
  if (Platform.OS === 'web') window.alert(`${title}\n\n${message}`);
  else Alert.alert(title, message);
}

interface Question {
  title: string;
  message: string;
  /** What the buttons say. A browser has words of its own. */
  no: string;
  yes: string;
}

/** Asks in the phone's own dialog before something is lost for good. */
export async function ask({ title, message, no, yes }: Question): Promise<boolean> {
  if (Platform.OS === 'web') return window.confirm(`${title}\n\n${message}`);
  return new Promise((resolve) =>
    Alert.alert(title, message, [
      { text: no, style: 'cancel', onPress: () => resolve(false) },
      { text: yes, style: 'destructive', onPress: () => resolve(true) },
    ]),
  );
}
