import { useGetCommentTypesQuery } from '@/cloud/graphql/documents/comments';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';

/** Returns the types of comments, for example questions and tips. The query is retried until it succeeds. */
export function useCommentTypes({ skip = false } = {}) {
  const query = useGetCommentTypesQuery({ freshness: 'stored', skip });
  const failure = useQueryFailure(query);
  return { types: query.data?.commentTypes ?? [], failure };
}
