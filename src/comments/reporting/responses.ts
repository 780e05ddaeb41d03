/*
 * Holds the texts for the two outcomes of a report that get a dialog, and recognizes the error
 * that stands for a duplicate.
 */
import type { ModalComponentProps } from '@/ui/design/legacy/ModalComponent';

type Response = Pick<ModalComponentProps, 'title' | 'description' | 'size'>;

/**
 * The keys double as the type of an outcome in `CommentReportModal`, so a new entry becomes a
 * valid outcome there. `satisfies` checks the fields without widening the keys to `string`.
 */
export const COMMENT_REPORT_RESPONSES = {
  SUCCESS: {
    title: 'Report has been received',
    description:
      'Thank you for reporting this comment. Your report helps us improve safety and keeps the Torvel community fun for everyone. Real people on the Torvel Customer Team will review this comment to decide if it violates our community guidelines.',
    size: 'medium',
  },
  DUPLICATE: {
    title: 'Report Received',
    description:
      'You have already submitted a report for this comment. Please reach out to Customer Support if you need further assistance.',
    size: 'small',
  },
} as const satisfies Record<string, Response>;

/** Whether the service refused a report because the user has already reported the comment. */
export const isDuplicateReport = (message: string | undefined): boolean =>
  message === 'Unique constraint failed on the constraint: `comment_id_user_id_UNIQUE`';
