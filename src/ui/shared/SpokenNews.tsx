import { useEffect, useState } from 'react';
import { UnseenText } from '@/ui/design/controls/UnseenText';
import { SpokenStatus } from './SpokenStatus';

/** By then it is said, and a person who goes through the page finds it only where others see it. */
const KEPT_MS = 10_000;

/** Says once what has changed on a page, in place of a person's eyes. What it comes with is no news. */
export function SpokenNews({ text }: { text: string | undefined }) {
  const [last, setLast] = useState({ text, isNew: false });
  if (last.text !== text) setLast({ text, isNew: true });
  useEffect(() => {
    if (!last.isNew) return;
    const timer = setTimeout(setLast, KEPT_MS, { text: last.text, isNew: false });
    return () => clearTimeout(timer);
  }, [last]);
  // An empty text would stand bare in a view, where phones allow none.
  const news = (last.isNew && text) || undefined;
  return <SpokenStatus text={news}>{news && <UnseenText>{news}</UnseenText>}</SpokenStatus>;
}
