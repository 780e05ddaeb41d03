import { ordinal } from '@/base/time/dateSections';

/** Returns a date like "March 22nd", in the phone's time zone. */
export function formatOrderDate(time: string | null | undefined): string {
  const date = new Date(time ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return `${date.toLocaleDateString('en-US', { month: 'long' })} ${ordinal(date.getDate())}`;
}
