import { SCREENS, type ScreenName } from '@/navigation/screens';

const routes: ReadonlySet<unknown> = new Set(Object.values(SCREENS));

export const isRoute = (value: unknown): value is ScreenName => routes.has(value);
