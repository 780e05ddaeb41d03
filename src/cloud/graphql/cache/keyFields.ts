import type { TypePolicies, TypePolicy } from '@apollo/client';

function guard(policy: TypePolicy): TypePolicy {
  const { keyFields } = policy;
  if (!Array.isArray(keyFields)) return policy;
  return {
    ...policy,
    keyFields: (object) =>
      keyFields.every((field) => object[String(field)] !== undefined) ? keyFields : false,
  };
}

/** Stores objects without a key inside their parent. By default, the cache would throw an error. */
export function addKeyFieldUndefinedGuard(policies: TypePolicies): TypePolicies {
  return Object.fromEntries(Object.entries(policies).map(([type, policy]) => [type, guard(policy)]));
}
