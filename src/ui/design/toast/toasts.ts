import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

export interface ToastRequest {
  /** Has no effect on the look of the toast. */
  type: 'custom' | 'success';
  text1?: string;
  text2?: string;
  /** Called when the user presses the toast. By default, a press closes it. */
  onPress?: () => void;
  /** Called once when the toast disappears, for any reason. */
  onHide?: () => void;
  visibilityTime?: number;
  /** Whether the toast returns after newer ones have been shown, unless its time is over. */
  isUrgent?: boolean;
  props?: {
    type?: 'regular' | 'error';
    icon?: AnyIconName;
    /** Number in a badge on the icon. */
    count?: number;
  };
}

export interface ShownToast extends ToastRequest {
  id: number;
}

const VISIBILITY_MS = 5000;

let shown: ShownToast | undefined;
let lastId = 0;
/** The last urgent toast, and the time at which it ends, as counted by `performance.now()`. */
let urgent: { request: ToastRequest; endsAt: number } | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
const listeners = new Set<() => void>();

function replaceWith(next: ShownToast | undefined): void {
  const previous = shown;
  clearTimeout(timer);
  shown = next;
  if (next) timer = setTimeout(hide, next.visibilityTime ?? VISIBILITY_MS);
  for (const listener of listeners) listener();
  previous?.onHide?.();
}

/** Shows a toast. It replaces the current one. */
function show(request: ToastRequest): void {
  // Ignore empty toasts. Callers show an empty "success" to remove their own toast, but a newer toast may already have
  // replaced it.
  if (!request.text1 && !request.text2) return;
  const { isUrgent, visibilityTime = VISIBILITY_MS } = request;
  if (isUrgent) urgent = { request, endsAt: performance.now() + visibilityTime };
  replaceWith({ ...request, id: ++lastId });
}

function hide(): void {
  if (!shown) return;
  if (shown.isUrgent) urgent = undefined;
  const visibilityTime = urgent ? urgent.endsAt - performance.now() : 0;
  replaceWith(urgent && visibilityTime > 0 ? { ...urgent.request, visibilityTime, id: ++lastId } : undefined);
}

/**
 * Shows short messages at the top of the screen. Any code of the app can use it, and `ToastHost` renders the messages.
 */
export const toasts = {
  show,
  hide,
  getShown: () => shown,
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
