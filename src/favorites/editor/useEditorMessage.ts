import { useEffect, useState } from 'react';

const MESSAGE_MS = 5000;

/** Returns the editor's message, and a function that shows another message. Each message is shown for the full time. */
export function useEditorMessage() {
  const [message, setMessage] = useState<{ text: string }>();
  useEffect(() => {
    if (!message) return;
    const timer = setTimeout(() => setMessage(undefined), MESSAGE_MS);
    return () => clearTimeout(timer);
  }, [message]);
  return { message: message?.text, showMessage: (text?: string) => setMessage(text ? { text } : undefined) };
}
