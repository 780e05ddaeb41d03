import { useGetCommentTypesQuery } from '@/cloud/graphql/documents/comments';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';

/** What comments can be, as questions and tips. They are asked for until they are known. */
export function useCommentTypes({ skip = false } = {}) {
  const query = useGetCommentTypesQuery({ freshness: 'stored', skip });
  const failure = useQueryFailure(query);
  return { types: query.data?.commentTypes ?? [], failure };
}
