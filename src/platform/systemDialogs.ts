import { Alert, Platform } from 'react-native';

export function showSystemAlert(title: string, message: string): void {
  if (Platform.OS === 'web') window.alert(`${title}\n\n${message}`);
  else Alert.alert(title, message);
}

interface Confirmation {
  title: string;
  message: string;
  /** Labels of the buttons. Browsers use their own. */
  no: string;
  yes: string;
}

/** Asks for a confirmation in the system's own dialog, before something is permanently lost. */
export async function showSystemConfirm({ title, message, no, yes }: Confirmation): Promise<boolean> {
  if (Platform.OS === 'web') return window.confirm(`${title}\n\n${message}`);
  return new Promise((resolve) =>
    Alert.alert(title, message, [
      { text: no, style: 'cancel', onPress: () => resolve(false) },
      { text: yes, style: 'destructive', onPress: () => resolve(true) },
    ]),
  );
}
