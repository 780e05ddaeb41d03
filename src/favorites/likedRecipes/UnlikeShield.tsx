import { useState } from 'react';
import { DoublePressShield } from '@/ui/shared/DoublePressShield';

/** Where an unliked recipe leaves its place to the next one, a double press on the heart must not unlike both. */
export function UnlikeShield({ count }: { count: number }) {
  const [last, setLast] = useState({ count, unlikes: 0 });
  if (count !== last.count) setLast({ count, unlikes: last.unlikes + Number(count < last.count) });
  return last.unlikes > 0 && <DoublePressShield key={last.unlikes} />;
}
