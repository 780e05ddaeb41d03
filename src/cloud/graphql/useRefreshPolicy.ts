import { useIsPainted } from '@/ui/shared/useIsPainted';

/** For a page that shows what is known: it is asked for again once people see the page, which would come later otherwise. */
export const useRefreshPolicy = () => (useIsPainted() ? 'cache-and-network' : 'cache-first');
