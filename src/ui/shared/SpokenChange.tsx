import { useEffect, useState } from 'react';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { SpokenStatus } from './SpokenStatus';

/**
 * Time after which the text is removed, in ms. By then it has been announced. After that, users of a screen reader
 * should find the text only where it is visible.
 */
const REMOVE_AFTER_MS = 10_000;

/** Announces a changed text to screen readers once. The initial text isn't announced. */
export function SpokenChange({ text }: { text: string | undefined }) {
  const [last, setLast] = useState({ text, isNew: false });
  if (last.text !== text) setLast({ text, isNew: true });
  useEffect(() => {
    if (!last.isNew) return;
    const timer = setTimeout(setLast, REMOVE_AFTER_MS, { text: last.text, isNew: false });
    return () => clearTimeout(timer);
  }, [last]);
  // Use undefined instead of an empty text: on phones, a view must not contain a bare text.
  const announcement = (last.isNew && text) || undefined;
  return (
    <SpokenStatus text={announcement}>{announcement && <SpokenText>{announcement}</SpokenText>}</SpokenStatus>
  );
}
