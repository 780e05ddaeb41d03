import { useEffect, useState } from 'react';

/** How long a message is shown. */
const MESSAGE_MS = 5000;

/** What the editor has to say; each new message stays for its whole time. */
export function useEditorMessage() {
  const [message, setMessage] = useState<{ text: string }>();
  useEffect(() => {
    if (!message) return;
    const timer = setTimeout(() => setMessage(undefined), MESSAGE_MS);
    return () => clearTimeout(timer);
  }, [message]);
  return { message: message?.text, say: (text?: string) => setMessage(text ? { text } : undefined) };
}
