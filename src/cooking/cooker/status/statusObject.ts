import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/** What the status banner says. An empty one is not drawn. */
export interface StatusObject {
  title?: string;
  /** Several texts take turns. */
  subtitle?: string | readonly string[];
  /** How long each of them stays; the banner has a usual time. */
  subtitleIntervalMs?: number;
  /** Of the button; without it there is none. */
  icon?: AnyIconName;
  loading?: boolean;
}
