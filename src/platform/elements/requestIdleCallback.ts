import { whenIdle } from '@/base/whenIdle';

/**
 * Stands for the web library's own, by which lists draw the rows after their first ones. That waits for ever on a page that always
 * has something to do, as a slow phone's where food cooks: lists ended there, and asked for no further page.
 */
export default whenIdle;
