import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

export interface ToastRequest {
  /** Both kinds look the same. */
  type: 'custom' | 'success';
  text1?: string;
  text2?: string;
  /** Without one, a press hides the toast. */
  onPress?: () => void;
  /** Called once when the toast has gone, for whatever reason. */
  onHide?: () => void;
  visibilityTime?: number;
  /** Comes back when others have taken its place meanwhile, as long as its time isn't over. */
  isUrgent?: boolean;
  props?: {
    type?: 'regular' | 'error';
    icon?: AnyIconName;
    /** Shown on the icon. */
    count?: number;
  };
}

export interface ShownToast extends ToastRequest {
  id: number;
}

const VISIBILITY_MS = 5000;

let shown: ShownToast | undefined;
let lastId = 0;
/** The last urgent one, until a time of the monotonic clock. */
let urgent: { request: ToastRequest; endsAt: number } | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
const listeners = new Set<() => void>();

function replaceBy(next: ShownToast | undefined): void {
  const previous = shown;
  clearTimeout(timer);
  shown = next;
  if (next) timer = setTimeout(hide, next.visibilityTime ?? VISIBILITY_MS);
  for (const listener of listeners) listener();
  previous?.onHide?.();
}

/** A new toast takes the place of the one that shows. */
function show(request: ToastRequest): void {
  // Callers end a toast with an empty "success": it has nothing to say, and must not cut off what came since.
  if (!request.text1 && !request.text2) return;
  const { isUrgent, visibilityTime = VISIBILITY_MS } = request;
  if (isUrgent) urgent = { request, endsAt: performance.now() + visibilityTime };
  replaceBy({ ...request, id: ++lastId });
}

function hide(): void {
  if (!shown) return;
  if (shown.isUrgent) urgent = undefined;
  const visibilityTime = urgent ? urgent.endsAt - performance.now() : 0;
  replaceBy(urgent && visibilityTime > 0 ? { ...urgent.request, visibilityTime, id: ++lastId } : undefined);
}

/** The app's one place for short notices; any code may use it. `ToastHost` draws them. */
export const toasts = {
  show,
  hide,
  getShown: () => shown,
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
